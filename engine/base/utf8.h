#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// All text is UTF-8. Bytes that are not become U+FFFD, so that decoding never fails.
namespace engine {

/// Takes the first code point off `text`, which must not be empty.
char32_t NextCodePoint(std::string_view& text);
std::u32string CodePoints(std::string_view text);

void AppendUtf8(std::string& text, char32_t codePoint);
std::string ToUtf8(std::u32string_view codePoints);

}  // namespace engine
