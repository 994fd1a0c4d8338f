#pragma once

#include <span>

#include "game/foundation/byte_stream.h"

namespace mirelane {

// The packing behind two of the archive codecs. A flag byte announces eight items, lowest bit first: 1 for a
// byte as it is, 0 for a repetition of 3 to 18 bytes that stood within the last 4096. What stood before the
// content counts as zeros.

Bytes LzssPack(std::span<const std::uint8_t> content);

/// Takes items until `length` bytes of `stream` are used up; what `output` has beyond them becomes 0. A
/// stream that ends inside an item or holds more than `output` raises an IndexError.
void LzssUnpack(std::span<const std::uint8_t> stream, std::size_t length, std::span<std::uint8_t> output);

/// No stream of this many bytes unpacks to more.
constexpr std::size_t LzssMostContent(std::size_t length) { return (length + 2) * 9; }

}  // namespace mirelane
