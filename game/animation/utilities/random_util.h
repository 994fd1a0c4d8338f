#pragma once

#include <cstdint>
#include <limits>

#include "engine/base/random.h"

/// Draws from the one generator of the game.
namespace mirelane::RandomUtil {

inline void SetSeed(std::int32_t seed) { engine::SeedRandom(seed); }
/// The limit `max` is never drawn itself.
inline std::int32_t Range(std::int32_t min, std::int32_t max) { return engine::RandomRange(min, max); }
/// Both ends may be drawn.
inline float Range(float min, float max) { return engine::RandomRange(min, max); }
inline std::int32_t NextInt() { return Range(0, std::numeric_limits<std::int32_t>::max()); }
inline float Value() { return Range(0.0f, 1.0f); }

}  // namespace mirelane::RandomUtil
