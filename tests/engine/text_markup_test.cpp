/*
 * Checks the markup in two stages: TakeTag recognises a single tag at the front of a text, and
 * ReadLetters turns a whole text into letters that carry the size, colour, gap, raise and picture
 * in force there. What is not exactly a known tag has to remain ordinary text. Sizes are given in
 * percent and come out as factors, so 50 becomes 0.5.
 */
#include "engine/base/utf8.h"
#include "engine/text/markup.h"
#include "tests/support/engine_test.h"

namespace engine {
namespace {

using Kind = TextTag::Kind;

TEST(TextMarkup, TakesItsOwnTagsOnly) {
    const struct {
        std::string_view text;
        std::optional<Kind> kind;
        float number = 0;
        Color32 color = {};
    } cases[]{
        {"<size=50>", Kind::Size, 50},
        {"<raise=-0.5>", Kind::Raise, -0.5f},
        {"<color=#ff8000>", Kind::Color, 0, {255, 128, 0, 255}},
        {"<color=#ff800040>", Kind::Color, 0, {255, 128, 0, 64}},
        {"<whole>", Kind::Whole},
        {"</size>", Kind::Size},
        {"<color=red>", {}},
        {"<color=#ff80>", {}},
        {"<size=>", {}},
        {"<size>", {}},
        {"<whole=1>", {}},
        {"</size=50>", {}},
        {"</gap>", {}},
        {"<3", {}},
        {"<ruby>", {}},
        {"size=50>", {}},
    };
    for (const auto& c : cases) {
        // The tail shows how far TakeTag moves the view: just past a tag it took, and not at all
        // when it refuses.
        const std::string whole = std::string(c.text) + "tail";
        std::string_view text = whole;
        const std::optional<TextTag> tag = TakeTag(text);
        ASSERT_EQ(tag.has_value(), c.kind.has_value()) << c.text;
        EXPECT_EQ(text, tag ? "tail" : whole) << c.text;
        if (!tag) continue;
        EXPECT_EQ(tag->kind, *c.kind) << c.text;
        // An ending tag has the kind of its opening one and differs in this flag; its number stays
        // 0.
        EXPECT_EQ(tag->ends, c.text[1] == '/') << c.text;
        EXPECT_EQ(tag->number, c.number) << c.text;
        EXPECT_EQ(tag->color, c.color) << c.text;
    }
}

TEST(TextMarkup, LettersLookAsTheTagsAroundThemSay) {
    const auto letters = ReadLetters(
        "a<size=50><color=#000000>b<size=200>c</size>d</color>e</size>f<gap=3><gap=-1>g<picture=2>h");
    ASSERT_EQ(letters.size(), 9);
    // A size inside another replaces it rather than multiplying it: c is at 2, not at 0.5 * 2 = 1,
    // and the end of the inner tag brings back 0.5 for d.
    const float sizes[]{1, 0.5f, 2, 0.5f, 0.5f, 1, 1, 1, 1};
    for (std::size_t i = 0; i < letters.size(); ++i) {
        EXPECT_EQ(letters[i].size, sizes[i]) << i;
        EXPECT_EQ(letters[i].color.has_value(), i >= 1 && i <= 3) << i;
        // Gaps that follow each other add up on the next letter: 3 - 1 = 2 on g.
        EXPECT_EQ(letters[i].gap, i == 6 ? 2 : 0) << i;
        EXPECT_EQ(letters[i].picture, i == 7 ? 2 : -1) << i;
    }
    // With tags switched off, the nine characters of the tag are letters like the a.
    EXPECT_EQ(ReadLetters("<size=50>a", false).size(), 10);
}

TEST(TextMarkup, RaisesByTheSizeThatHoldsThere) {
    const auto letters = ReadLetters("<size=50><raise=0.5>a</raise></size><raise=0.5><size=50>b");
    // A raise is measured in the size in force at its own tag: 0.5 * 0.5 for a. For b the smaller
    // size comes after the raise and no longer changes it.
    EXPECT_EQ(letters[0].raise, 0.25f);
    EXPECT_EQ(letters[1].raise, 0.5f);
}

TEST(TextMarkup, NoLineBeginsInsideOfWhatIsWhole) {
    std::string joined;
    for (const Letter& letter : ReadLetters("ab<whole>cd<size=50>e</size></whole><whole>fg</whole>h"))
        joined += letter.joined ? '1' : '0';
    EXPECT_EQ(joined, "00011010");
}

}  // namespace
}  // namespace engine
