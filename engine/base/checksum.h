#pragma once

#include <cstdint>
#include <span>

namespace engine {

/// The checksum of zlib and PNG. `before` is that of the bytes in front of these.
std::uint32_t Checksum(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);

}  // namespace engine
