#include "game/foundation/crc32.h"

#include <algorithm>
#include <array>

#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

constexpr std::uint32_t polynomial = 0xEDB88320;

// Eight tables let the loop take eight bytes a step; the first alone is the classic one.
constexpr auto tables = [] {
    std::array<std::array<std::uint32_t, 256>, 8> made{};
    for (std::uint32_t i = 0; i < 256; ++i) {
        std::uint32_t v = i;
        for (int bit = 0; bit < 8; ++bit) v = (v & 1) ? (v >> 1) ^ polynomial : v >> 1;
        made[0][i] = v;
    }
    for (std::size_t t = 1; t < 8; ++t)
        for (std::size_t i = 0; i < 256; ++i) {
            const std::uint32_t before = made[t - 1][i];
            made[t][i] = (before >> 8) ^ made[0][before & 0xFF];
        }
    return made;
}();

}  // namespace

std::uint32_t Crc32::Update(std::span<const std::uint8_t> bytes) {
    std::uint32_t v = value;
    for (; bytes.size() >= 8; bytes = bytes.subspan(8)) {
        v ^= bytes[0] | bytes[1] << 8 | bytes[2] << 16 | std::uint32_t{bytes[3]} << 24;
        v = tables[7][v & 0xFF] ^ tables[6][v >> 8 & 0xFF] ^ tables[5][v >> 16 & 0xFF] ^ tables[4][v >> 24] ^
            tables[3][bytes[4]] ^ tables[2][bytes[5]] ^ tables[1][bytes[6]] ^ tables[0][bytes[7]];
    }
    for (std::uint8_t byte : bytes) v = (v >> 8) ^ tables[0][(v ^ byte) & 0xFF];
    value = v;
    return ~v;
}

std::uint32_t Crc32::OfString(std::string_view text) {
    return OfBytes({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

std::uint32_t Crc32::OfRange(std::span<const std::uint8_t> bytes, std::ptrdiff_t start,
                             std::ptrdiff_t count) {
    if (count <= 0) return OfBytes({});
    if (start < 0) ThrowIndex(start, bytes.size());
    const auto from = std::min(static_cast<std::size_t>(start), bytes.size());
    return OfBytes(bytes.subspan(from, std::min(static_cast<std::size_t>(count), bytes.size() - from)));
}

}  // namespace mirelane
