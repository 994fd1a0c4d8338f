#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Bytes as text that goes through everything.
namespace mirelane::Base64Codec {

std::string ToBase64(std::span<const std::uint8_t> bytes);
/// White space is passed over; anything else that is no such text raises a FormatError.
std::vector<std::uint8_t> FromBase64(std::string_view text);

}  // namespace mirelane::Base64Codec
