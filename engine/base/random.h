#pragma once

#include <cstdint>

namespace engine {

/// Equal seeds give equal numbers.
class RandomNumbers {
public:
    explicit RandomNumbers(std::uint64_t seed) : state(seed) {}

    std::uint32_t Next();
    /// From `low` to `high`, both included.
    float Range(float low, float high);

private:
    std::uint64_t state;
};

// One generator for the whole game, used on the main thread. It starts anywhere; a seed makes the draws
// repeat.

void SeedRandom(std::int32_t seed);
/// From `low` up to, but not including, `high`.
std::int32_t RandomRange(std::int32_t low, std::int32_t high);
/// From `low` to `high`, both included.
float RandomRange(float low, float high);

/// A curve that wanders between about 0 and 1, one swing for each step of `x`. Always the same curve.
float SmoothNoise(float x);

}  // namespace engine
