#include "engine/base/utf8.h"

namespace engine {
namespace {

TEST(Utf8, EveryCodePointComesBack) {
    for (char32_t c : {U'\1', U'\x7F', U'\x80', U'\x7FF', U'\x800', U'\xD7FF', U'\xE000', U'\xFFFF',
                       U'\x10000', U'\x10FFFF'})
        EXPECT_EQ(CodePoints(ToUtf8(std::u32string(1, c))), std::u32string(1, c)) << std::uint32_t(c);
    EXPECT_EQ(ToUtf8(U"\xD800"), "\xEF\xBF\xBD");
    EXPECT_EQ(Utf16Length("aé\U0001F600"), 4u);
}

TEST(Utf8, BadBytesBecomeTheReplacementCharacter) {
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

}  // namespace
}  // namespace engine
