#pragma once

#include <cstdint>
#include <functional>
#include <iosfwd>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Whatever can be written to a stream, as text that goes through everything.
namespace mirelane::Base64Codec {

using Writer = std::function<void(std::ostream&)>;
using Reader = std::function<void(std::istream&)>;

std::vector<std::uint8_t> WriteToBytes(const Writer& write);
void ReadFromBytes(std::span<const std::uint8_t> bytes, const Reader& read);

std::string ToBase64(const Writer& write);
/// White space is passed over; anything else that is no such text raises a FormatError.
void FromBase64(std::string_view text, const Reader& read);

}  // namespace mirelane::Base64Codec
