/*
 * Pins down the text helpers by tables of inputs and results: UTF-8 in both directions, upper and
 * lower case, ordering, reading numbers, writing them and filling patterns. Bad input has a fixed
 * outcome in each group: bytes that are not UTF-8 become replacement characters, unreadable
 * numbers give an empty result, and a broken pattern throws FormatError.
 */
#include "engine/base/text.h"

#include <gtest/gtest.h>

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/math.h"

namespace engine {
namespace {

TEST(Utf8, EveryCodePointComesBack) {
    // The values on both sides of each change in length: one byte up to 7F, two up to 7FF, three
    // up to FFFF, then four. D7FF and E000 enclose the surrogates.
    for (char32_t c : {U'\1', U'\x7F', U'\x80', U'\x7FF', U'\x800', U'\xD7FF', U'\xE000', U'\xFFFF',
                       U'\x10000', U'\x10FFFF'})
        EXPECT_EQ(CodePoints(ToUtf8(std::u32string(1, c))), std::u32string(1, c)) << std::uint32_t(c);
    // A surrogate by itself cannot be encoded, so the bytes of U+FFFD are written.
    EXPECT_EQ(ToUtf8(U"\xD800"), "\xEF\xBF\xBD");
}

TEST(Utf8, BadBytesBecomeTheReplacementCharacter) {
    // A piece that could still have become a character gives one replacement. A byte that cannot
    // go on from the one before it starts anew: 80 may not follow E0, so E0 80 AF gives three.
    const std::pair<std::string_view, std::u32string_view> cases[] = {
        {"a\xFFz", U"a\xFFFDz"},
        {"\x80\x80", U"\xFFFD\xFFFD"},
        {"\xE3\x81z", U"\xFFFDz"},      // cut short: one for the piece
        {"\xF0\x9F\x98", U"\xFFFD"},    // cut short by the end
        {"\xC0\xAF", U"\xFFFD\xFFFD"},  // overlong
        {"\xE0\x80\xAF", U"\xFFFD\xFFFD\xFFFD"},
        {"\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD"},  // a surrogate
        {"\xF4\x90\x80\x80", U"\xFFFD\xFFFD\xFFFD\xFFFD"},
    };
    for (const auto& [bytes, codePoints] : cases) EXPECT_EQ(CodePoints(bytes), codePoints);
}

TEST(Text, CaseFollowsOneRuleForEachLetter) {
    const std::pair<const char*, const char*> pairs[] = {
        {"scene_01/intro", "SCENE_01/INTRO"},
        {"éœøðñÿ", "ÉŒØÐÑŸ"},
        {"łžğșơ", "ŁŽĞȘƠ"},
        {"αβγώ", "ΑΒΓΏ"},
        {"приветё", "ПРИВЕТЁ"},
        {"ａｚ１", "ＡＺ１"},
        {"ßあ×÷", "ßあ×÷"},
    };
    for (const auto& [small, capital] : pairs) {
        EXPECT_EQ(Upper(small), capital);
        EXPECT_EQ(Lower(capital), small);
        EXPECT_EQ(Upper(capital), capital);
        EXPECT_EQ(Lower(small), small);
    }
    // These do not go both ways and so cannot be in the table: ς becomes Σ, while ı, ΐ and İ stay
    // as they are.
    EXPECT_EQ(Upper("ıΐς"), "ıΐΣ");
    EXPECT_EQ(Lower("İI"), "İi");
}

TEST(Text, ComparesLettersBeforeCase) {
    const char* ascending[] = {"", "1", "a", "A", "ab", "aB", "Ab", "B", "ba", "é"};
    // Compares each pair in both orders, and each text with itself; the expected sign is -1, 0 or
    // 1. Case decides only between texts with the same letters, so A comes before ab.
    for (std::size_t i = 0; i < std::size(ascending); ++i)
        for (std::size_t j = 0; j < std::size(ascending); ++j)
            EXPECT_EQ(CompareText(ascending[i], ascending[j]), (i > j) - (i < j)) << i << ' ' << j;
}

TEST(Text, ParsesNumbers) {
    EXPECT_EQ(ParseInt(" -42\n"), -42);
    EXPECT_EQ(ParseInt("+7"), 7);
    EXPECT_EQ(ParseInt("2147483647"), INT32_MAX);
    // One more than INT32_MAX is refused, not wrapped or clamped.
    for (const char* text : {"", " ", "+", "+-5", "4 2", "1.5", "2147483648", "12a"})
        EXPECT_FALSE(ParseInt(text)) << text;

    EXPECT_EQ(ParseFloat(" 1,234.5 "), 1234.5f);
    EXPECT_EQ(ParseFloat("+.5"), 0.5f);
    EXPECT_EQ(ParseFloat("-2e-3"), -0.002f);
    // Commas may group digits before the decimal point but not after it, and 1e99 is beyond the
    // range of a float.
    for (const char* text : {"", "nan", "inf", "1.5.2", "1.5,2", "0x10", "one", "1e99"})
        EXPECT_FALSE(ParseFloat(text)) << text;
}

TEST(Text, NumbersAsText) {
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(100000.0f), "100000");
    EXPECT_EQ(ToText(-2.5), "-2.5");
    EXPECT_EQ(ToText(0.0f), "0");
    EXPECT_EQ(ToText(1e20f), "1e+20");
    EXPECT_EQ(ToText(std::int64_t{-5}), "-5");
    // Vectors have two decimals. 0.125 lies exactly between two results and goes to the even one,
    // 0.12.
    EXPECT_EQ(ToText(Vector3{1, -2.5f, 0.125f}), "(1.00, -2.50, 0.12)");
}

TEST(Text, FormatFillsPatterns) {
    EXPECT_EQ(Format("{0}/{1:00}/{2:00}", 2024, 3, 14), "2024/03/14");
    // Doubled braces stand for single ones, so the three in a row are a literal brace and the
    // start of a field.
    EXPECT_EQ(Format("{1} {{{0:0.00}}} {0:0}", 59.954f, std::string("fps")), "fps {59.95} 60");
    // The sign does not count among the three digits, and 1.25 is again a tie that goes to the
    // even 1.2.
    EXPECT_EQ(Format("{0:000.0} {1}", -1.25, Vector2{1, 2}), "-001.2 (1.00, 2.00)");
    EXPECT_EQ(Format("{0:00}", "text"), "text");
    for (const char* pattern : {"{1}", "{", "}", "{0", "{}", "{-1}", "{a}"})
        EXPECT_THROW(Format(pattern, 1), FormatError) << pattern;
}

}  // namespace
}  // namespace engine
