#pragma once

#include <utility>
#include <vector>

namespace mirelane {

/// The values that one number is to pass through.
class MotionKeyList {
public:
    void Add(float value) { keys.push_back(value); }
    /// The way begins anew, there.
    void ResetWith(float value) { keys = {value}; }
    /// Empties it, and answers what it held.
    std::vector<float> Reset() { return std::exchange(keys, {}); }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(keys);
    }

private:
    std::vector<float> keys;
};

}  // namespace mirelane
