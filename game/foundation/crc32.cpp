/*
 * Carries the checksum from one call to the next, so that data may come in pieces.
 */
#include "game/foundation/crc32.h"

#include <algorithm>

#include "engine/base/checksum.h"
#include "game/foundation/prelude.h"

namespace mirelane {

std::uint32_t Crc32::Update(std::span<const std::uint8_t> bytes) {
    return value = engine::Checksum(bytes, value);
}

std::uint32_t Crc32::OfString(std::string_view text) {
    return OfBytes({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

std::uint32_t Crc32::OfRange(std::span<const std::uint8_t> bytes, std::ptrdiff_t start,
                             std::ptrdiff_t count) {
    // Comes before the check of the start, so an empty range never raises an error.
    if (count <= 0) return OfBytes({});
    if (start < 0) ThrowIndex(start, bytes.size());
    // Of 10 bytes, start 8 and count 5 give the last 2; start 12 gives none.
    const auto from = std::min(static_cast<std::size_t>(start), bytes.size());
    return OfBytes(bytes.subspan(from, std::min(static_cast<std::size_t>(count), bytes.size() - from)));
}

}  // namespace mirelane
