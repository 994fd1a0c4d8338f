#pragma once

#include <cstdint>
#include <vector>

#include "engine/pictures/picture.h"

// Pictures as files hold them, in 24-bit colour: alpha is left out.
namespace engine {

std::vector<std::uint8_t> EncodePng(const Picture& picture);
/// Quality from 0 to 100.
std::vector<std::uint8_t> EncodeJpeg(const Picture& picture, int quality);

}  // namespace engine
