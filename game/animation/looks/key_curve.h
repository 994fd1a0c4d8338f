#pragma once

#include <cstdint>
#include <vector>

namespace mirelane {

/// A smooth line through keys. Weights and wrap modes are kept for saves, and shape nothing.
class KeyCurve {
public:
    struct Key {
        float inTangent = 0, inWeight = 0, outTangent = 0, outWeight = 0;
        float time = 0, value = 0;
        std::int32_t weightedMode = 0;

        template <class Stream>
        void Serialise(Stream& s) {
            s.Value(inTangent, inWeight, outTangent, outWeight, time, value, weightedMode);
        }
    };
    std::vector<Key> keys;  // by time
    std::int32_t postWrapMode = 0, preWrapMode = 0;

    /// Before the first key and behind the last the line is level.
    float Evaluate(float time) const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(keys, postWrapMode, preWrapMode);
    }
};

}  // namespace mirelane
