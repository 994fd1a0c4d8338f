#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/pictures/picture.h"

namespace engine {

inline constexpr int largestPicture = 16384;  // pixels of a side that graphics cards take

/// A PNG or JPEG file, told apart by its content. None for anything else, and for one that is damaged, cut
/// off or larger than that. Any thread.
std::optional<Picture> DecodePicture(std::span<const std::uint8_t> file, int largestSide = largestPicture);
/// Its size, from no more than a look at both ends of the file: damage in between isn't seen.
std::optional<Region> MeasurePicture(std::span<const std::uint8_t> file);

}  // namespace engine
