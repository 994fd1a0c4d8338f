/*
 * Turns UTF-8 into code points and back. Decoding moves a view forward by one code point at a
 * time, so a loop over a text is over when the view is empty. Encoding works on a string that it
 * appends to, and puts U+FFFD for surrogates and values past the last code point.
 */
#include "engine/base/utf8.h"

namespace engine {
namespace {

constexpr char32_t replacement = 0xFFFD;

constexpr bool IsSurrogate(char32_t c) { return c >= 0xD800 && c <= 0xDFFF; }

}  // namespace

char32_t NextCodePoint(std::string_view& text) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char lead = byte(0);
    if (lead < 0x80) {
        text.remove_prefix(1);
        return lead;
    }
    // Some leads narrow what may follow: this keeps out overlong forms, surrogates and what lies past
    // U+10FFFF.
    const std::size_t length = lead < 0xC2 || lead > 0xF4 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    unsigned char low = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
    unsigned char high = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
    // The mask keeps the lead's own bits: for E2 82 AC the length is 3 and the mask 0x0F, which
    // leaves 2; the next two bytes make it 0x82 and then 0x20AC.
    char32_t c = lead & (0x7F >> length);
    std::size_t taken = 1;
    for (; taken < length && taken < text.size() && byte(taken) >= low && byte(taken) <= high; ++taken) {
        c = c << 6 | (byte(taken) & 0x3F);
        low = 0x80, high = 0xBF;
    }
    // Takes the lead and just the bytes that fitted: of E2 82 41 the first two become one U+FFFD,
    // and 41 is read next as a letter of its own.
    text.remove_prefix(taken);
    return length == 1 || taken < length ? replacement : c;
}

std::u32string CodePoints(std::string_view text) {
    std::u32string codePoints;
    codePoints.reserve(text.size());
    while (!text.empty()) codePoints += NextCodePoint(text);
    return codePoints;
}

void AppendUtf8(std::string& text, char32_t c) {
    if (IsSurrogate(c) || c > 0x10FFFF) c = replacement;
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    const auto follow = [&](int shift) { add(0x80 | (c >> shift & 0x3F)); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xC0 | c >> 6), follow(0);
    } else if (c < 0x10000) {
        add(0xE0 | c >> 12), follow(6), follow(0);
    } else {
        add(0xF0 | c >> 18), follow(12), follow(6), follow(0);
    }
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string text;
    text.reserve(codePoints.size());
    for (char32_t c : codePoints) AppendUtf8(text, c);
    return text;
}

}  // namespace engine
