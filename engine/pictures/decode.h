#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/pictures/picture.h"

namespace engine {

/// A PNG or JPEG file, told apart by its content. None for anything else, and for one that is damaged, cut
/// off or too large for a texture. Any thread.
std::optional<Picture> DecodePicture(std::span<const std::uint8_t> file);

}  // namespace engine
