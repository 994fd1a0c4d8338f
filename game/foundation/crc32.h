#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

namespace mirelane {

/// The checksum of zlib and PNG. Saved files carry it, and names become numbers by it.
class Crc32 {
public:
    static std::uint32_t OfBytes(std::span<const std::uint8_t> bytes) { return Crc32().Update(bytes); }
    static std::uint32_t OfString(std::string_view text);
    /// What reaches past the end is left out; a start below 0 raises an IndexError.
    static std::uint32_t OfRange(std::span<const std::uint8_t> bytes, std::ptrdiff_t start,
                                 std::ptrdiff_t count);

    /// The checksum of everything given so far.
    std::uint32_t Update(std::span<const std::uint8_t> bytes);

private:
    std::uint32_t value = 0;
};

}  // namespace mirelane
