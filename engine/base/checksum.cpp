#include "engine/base/checksum.h"

#include <zlib.h>

namespace engine {

std::uint32_t Checksum(std::span<const std::uint8_t> bytes, std::uint32_t before) {
    if (bytes.empty()) return before;  // zlib would begin anew where there is no address
    return static_cast<std::uint32_t>(crc32_z(before, bytes.data(), bytes.size()));
}

}  // namespace engine
