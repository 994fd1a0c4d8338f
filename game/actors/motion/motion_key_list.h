#pragma once

#include <utility>
#include <vector>

namespace mirelane {

/// The values that one number is to pass through.
class MotionKeyList {
public:
    void Add(float value) { keys.push_back(value); }
    /// Forgets the way so far: a new one begins at this value.
    void ResetWith(float value) { keys = {value}; }
    /// Empties the list, and answers what it held.
    std::vector<float> Reset() { return std::exchange(keys, {}); }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(keys);
    }

private:
    std::vector<float> keys;
};

}  // namespace mirelane
