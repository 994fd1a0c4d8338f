/*
 * Draws repeatable numbers by stepping a 64-bit state and scrambling it with Mixed. The
 * RandomRange functions share one generator, which SeedRandom replaces; SmoothNoise uses Mixed
 * alone, so it neither disturbs the draws nor depends on the seed.
 */
#include "engine/base/random.h"

#include <cmath>
#include <random>

namespace engine {
namespace {

constexpr std::uint64_t Mixed(std::uint64_t v) {
    v = (v ^ v >> 30) * 0xBF58476D1CE4E5B9;
    v = (v ^ v >> 27) * 0x94D049BB133111EB;
    return v ^ v >> 31;
}

RandomNumbers game(std::random_device{}());

}  // namespace

std::uint32_t RandomNumbers::Next() {
    return static_cast<std::uint32_t>(Mixed(state += 0x9E3779B97F4A7C15) >> 32);
}

float RandomNumbers::Range(float low, float high) {
    // A float holds 24 bits exactly, and dividing by the largest such number lets `part` reach 1.
    constexpr std::uint32_t steps = (1 << 24) - 1;
    const float part = static_cast<float>(Next() >> 8) / static_cast<float>(steps);
    return low * (1 - part) + high * part;
}

void SeedRandom(std::int32_t seed) { game = RandomNumbers(static_cast<std::uint32_t>(seed)); }

std::int32_t RandomRange(std::int32_t low, std::int32_t high) {
    if (high <= low) return low;
    // Taken in 64 bits, because high - low can exceed an int. The span stays below 2^32, so its
    // product with a draw fits; a span of 6 and a draw of 2^31 give 3.
    const auto span = static_cast<std::uint64_t>(std::int64_t{high} - low);
    return static_cast<std::int32_t>(low + static_cast<std::int64_t>(game.Next() * span >> 32));
}

float RandomRange(float low, float high) { return game.Range(low, high); }

float SmoothNoise(float x) {
    // A slope for each whole number, blended between the two neighbours.
    const float cell = std::floor(x);
    const auto slope = [cell](int side) {
        const auto seed = static_cast<std::uint64_t>(static_cast<std::int64_t>(cell) + side);
        return static_cast<float>(Mixed(seed + 1) >> 40) / static_cast<float>(1 << 23) - 1;
    };
    const float t = x - cell;
    // Runs from 0 to 1 and is flat at both ends, so neighbouring cells join smoothly.
    const float blend = t * t * t * (t * (t * 6 - 15) + 10);
    return 0.5f + (1 - blend) * slope(0) * t + blend * slope(1) * (t - 1);
}

}  // namespace engine
