#include <algorithm>

#include "engine/base/text.h"

namespace engine {
namespace {

/// Capitals from `first` to `last`; the small letter stands `toSmall` behind. Where that is 1, capitals and
/// small letters take turns.
struct Capitals {
    char32_t first, last;
    std::int32_t toSmall;

    constexpr bool Holds(char32_t c) const {
        return c >= first && c <= last && (toSmall != 1 || (c - first) % 2 == 0);
    }
};

constexpr Capitals alphabet[] = {
    {0x0041, 0x005A, 32},    // A to Z
    {0x00C0, 0x00D6, 32},    // À to Ö
    {0x00D8, 0x00DE, 32},    // Ø to Þ
    {0x0100, 0x012E, 1},     // Ā to Į
    {0x0132, 0x0136, 1},     // Ĳ to Ķ
    {0x0139, 0x0147, 1},     // Ĺ to Ň
    {0x014A, 0x0176, 1},     // Ŋ to Ŷ
    {0x0178, 0x0178, -121},  // Ÿ
    {0x0179, 0x017D, 1},     // Ź to Ž
    {0x01A0, 0x01A0, 1},     // Ơ
    {0x01AF, 0x01AF, 1},     // Ư
    {0x01CD, 0x01DB, 1},     // Ǎ to Ǜ
    {0x01DE, 0x01EE, 1},     // Ǟ to Ǯ
    {0x01F8, 0x021E, 1},     // Ǹ to Ȟ
    {0x0222, 0x0232, 1},     // Ȣ to Ȳ
    {0x0386, 0x0386, 38},    // Ά
    {0x0388, 0x038A, 37},    // Έ to Ί
    {0x038C, 0x038C, 64},    // Ό
    {0x038E, 0x038F, 63},    // Ύ, Ώ
    {0x0391, 0x03A1, 32},    // Α to Ρ
    {0x03A3, 0x03AB, 32},    // Σ to Ϋ
    {0x0400, 0x040F, 80},    // Ѐ to Џ
    {0x0410, 0x042F, 32},    // А to Я
    {0x0460, 0x0480, 1},     // Ѡ to Ҁ
    {0x048A, 0x04BE, 1},     // Ҋ to Ҿ
    {0x04C0, 0x04C0, 15},    // Ӏ
    {0x04C1, 0x04CD, 1},     // Ӂ to Ӎ
    {0x04D0, 0x052E, 1},     // Ӑ to Ԯ
    {0x0531, 0x0556, 48},    // Ա to Ֆ
    {0x1E00, 0x1E94, 1},     // Ḁ to Ẕ
    {0x1EA0, 0x1EFE, 1},     // Ạ to Ỿ
    {0x2160, 0x216F, 16},    // Ⅰ to Ⅿ
    {0x24B6, 0x24CF, 26},    // Ⓐ to Ⓩ
    {0xFF21, 0xFF3A, 32},    // Ａ to Ｚ
};

constexpr char32_t ToSmall(char32_t c) {
    for (const Capitals& run : alphabet) {
        if (c < run.first) break;
        if (run.Holds(c)) return c + run.toSmall;
    }
    return c;
}

constexpr char32_t ToCapital(char32_t c) {
    if (c == U'ς') return U'Σ';  // the sigma at a word's end
    for (const Capitals& run : alphabet)
        if (run.Holds(c - run.toSmall)) return c - run.toSmall;
    return c;
}

std::string Mapped(std::string_view text, char32_t (*map)(char32_t)) {
    std::string mapped;
    mapped.reserve(text.size());
    while (!text.empty()) AppendUtf8(mapped, map(NextCodePoint(text)));
    return mapped;
}

}  // namespace

std::string Upper(std::string_view text) { return Mapped(text, ToCapital); }
std::string Lower(std::string_view text) { return Mapped(text, ToSmall); }

int CompareText(std::string_view a, std::string_view b) {
    const auto next = [](std::string_view& text) {
        const auto first = static_cast<unsigned char>(text[0]);
        if (first >= 0x80) return NextCodePoint(text);
        text.remove_prefix(1);
        return char32_t{first};
    };
    int byCase = 0;
    while (!a.empty() && !b.empty()) {
        const char32_t fromA = next(a), fromB = next(b);
        if (fromA == fromB) continue;
        const char32_t smallA = ToSmall(fromA), smallB = ToSmall(fromB);
        if (smallA != smallB) return smallA < smallB ? -1 : 1;
        if (byCase == 0) byCase = fromA == smallA ? -1 : 1;
    }
    if (a.empty() != b.empty()) return a.empty() ? -1 : 1;
    return byCase;
}

}  // namespace engine
