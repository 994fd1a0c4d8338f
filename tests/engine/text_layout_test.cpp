/*
 * Checks how marked-up text becomes quads in a rectangle: an entry for each code point, line
 * breaks, shrinking, the ellipsis, alignment and colour. A test sets the shared style, lays text
 * out with LayOut and reads the result back through PlaceOf, which turns an entry into the
 * rectangle of its glyph. Broken builds on both and writes line breaks as bars, so that an
 * expected string shows them. Many expected numbers rest on full-width letters being as wide as
 * the font size, with y going up.
 */
#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/text/text_layout.h"
#include "tests/engine/text_fixture.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

class TextLayoutTest : public TextTest {
protected:
    TextLayoutTest() {
        style.font = font;
        style.size = 40;
    }

    // The default rectangle is far wider than the texts that are laid out in it here, so none of
    // them wraps by itself.
    TextLayout LayOut(std::string_view text, Rect rect = {0, 0, 1000, 500}) {
        return {text, style, rect, Color32()};
    }
    // An entry names the part whose mesh holds its quad, and the quad's first vertex. Corner 0 is
    // the lower left one and corner 2 the upper right, so their difference is the size. An entry
    // that is not drawn gives an empty rectangle, and Broken relies on its width of 0.
    static Rect PlaceOf(const TextLayout& layout, std::size_t entry) {
        const auto [visible, part, first] = layout.entries.at(entry);
        if (!visible) return {};
        const Vertex* corners = &layout.parts[part].mesh.vertices[first];
        const Vector2 low = corners[0].position.XY(), high = corners[2].position.XY();
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    /// With "|" where a line was broken.
    std::string Broken(std::string_view text, float width) {
        const TextLayout layout = LayOut(text, {0, 0, width, 500});
        std::string broken;
        float lowest = 0;  // that a letter of the same line can be
        std::size_t i = 0;
        for (const char32_t character : CodePoints(text)) {
            const Rect place = PlaceOf(layout, i++);
            // Spaces and line ends have no place and are passed over, so the bar lands behind
            // them, right before the first visible letter of the new line.
            if (place.width > 0) {
                if (place.Centre().y < lowest) broken += '|';
                // Letters of one line differ in height, a full stop lying lower than an ideograph,
                // so a drop of up to 0.8 of the size still counts as the same line. The next line
                // is about 1.448 of the size lower: 14.5 at size 10, which passes the limit of 8.
                lowest = place.Centre().y - 0.8f * style.size;
            }
            AppendUtf8(broken, character);
        }
        return broken;
    }

    TextStyle style;
};

TEST_F(TextLayoutTest, HasAnEntryForEachCodePointAndPicture) {
    const auto picture = MakeOwned<Texture>(20, 10);
    const auto sprite = MakeOwned<Sprite>(picture);
    style.pictures = {sprite};
    const TextLayout layout = LayOut("a <size=50>漢</size>\r\n𠮷<picture=0><picture=7>.");
    std::string visible;
    // The part's number is written as one digit, so this holds up to part 9. Picture 7 keeps its
    // entry but gets a dash, as the style has a single picture.
    for (const TextLayout::Entry& entry : layout.entries) visible += entry.visible ? '0' + entry.part : '-';
    EXPECT_EQ(visible, "0-0--01-0");
    ASSERT_EQ(layout.parts.size(), 2);
    EXPECT_EQ(layout.parts[1].texture, Ref<Texture>(picture));
    // The full stop is the fourth quad of part 0, after three letters with 4 corners each: 3 * 4 =
    // 12. The picture's quad is counted in part 1.
    EXPECT_EQ(layout.entries[8].firstVertex, 12);
    // A picture is as high as the font size and keeps its proportions, so 20 by 10 becomes 80 by
    // 40.
    EXPECT_EQ(PlaceOf(layout, 6).Size(), Vector2(80, 40));
}

TEST_F(TextLayoutTest, CornersGoUpAndAroundAndShowTheGlyphUpright) {
    const TextLayout layout = LayOut("漢", {100, 200, 300, 60});
    const std::vector<Vertex>& corners = layout.parts[0].mesh.vertices;
    const auto [bottomLeft, topLeft, topRight, bottomRight] =
        std::tie(corners[0], corners[1], corners[2], corners[3]);
    EXPECT_EQ(bottomLeft.position.x, topLeft.position.x);
    EXPECT_LT(bottomLeft.position.y, topLeft.position.y);
    EXPECT_LT(topLeft.position.x, topRight.position.x);
    EXPECT_EQ(bottomRight.position, Vector3(topRight.position.x, bottomLeft.position.y));
    EXPECT_LT(bottomLeft.uv.y, topLeft.uv.y);
    EXPECT_LT(topLeft.uv.x, topRight.uv.x);
    EXPECT_EQ(topLeft.colour, Color32());

    // In the middle of its square, whose bottom lies a little below the line.
    const Vector2 middle = PlaceOf(layout, 0).Centre();
    EXPECT_THAT(middle.x, FloatNear(120, 1));
    // The top of the rectangle is at 200 + 60 = 260, and the baseline lies the font's ascent below
    // it, rounded to a whole unit.
    const float baseline = std::round(260 - font->file.Ascent() * 40);
    EXPECT_THAT(middle.y, FloatNear(baseline + 0.38f * 40, 1));
}

TEST_F(TextLayoutTest, BreaksLinesWhereALineMayEnd) {
    style.size = 10;
    const struct {
        std::string_view broken;
        float width;
    } cases[]{
        {"漢字|漢字|漢", 20},       {"漢字|漢。", 25},  // a full stop takes the letter before it along
        {"漢|「字」|漢", 35},                           // and a bracket the one after it
        {"漢っ|漢ー|漢", 29},       {"one |two |three", 25},
        {"one漢|two", 31},          {"漢字漢|字漢字", 30},  // just fits
        {"incompr|ehensibl|e", 40},                         // a word that is wider than the line
        {"漢   |字", 15},                                   // spaces hang over the edge
        {"漢\n|字漢", 20},
    };
    // The expected string without its bars is the input. At size 10 an ideograph is 10 wide, so in
    // the third case 漢「字 takes 30 of 35 and 」 would need 40; as 」 may not begin a line nor 「 end
    // one, the break moves back to before 「.
    for (const auto& c : cases) {
        std::string text(c.broken);
        std::erase(text, '|');
        EXPECT_EQ(Broken(text, c.width), c.broken);
    }
    style.wraps = false;
    EXPECT_EQ(Broken("one two 漢字", 10), "one two 漢字");
}

TEST_F(TextLayoutTest, EvensOutLinesWithoutAFurtherOne) {
    style.size = 10;
    // A line of 120 holds 12 ideographs. Filling the first one would leave 2 of the first text's
    // 14; on the left they are split 9 and 5, centred 7 and 7. In the fourth text a break after
    // the comma would leave 13 letters, which need 130 and so a third line. In the last one the 18
    // letters before the \n are shared out without regard to the two behind it.
    const struct {
        std::string_view onTheLeft, centred;
        float width;
    } cases[]{
        {"漢字漢字漢字漢字漢|字漢字漢。", "漢字漢字漢字漢|字漢字漢字漢。", 120},
        {"漢字漢字漢字漢字漢字漢字|漢字漢字漢。", "漢字漢字漢字漢字漢|字漢字漢字漢字漢。", 120},
        {"漢字漢字、|漢字漢字漢字漢字。", "漢字漢字、|漢字漢字漢字漢字。",
         120},  // after a comma, if that goes
        {"漢、字漢字漢字漢字漢|字漢字漢。", "漢、字漢字漢字漢|字漢字漢字漢。", 120},
        {"Has been seen |by the cat.", "Has been seen |by the cat.", 100},
        {"incomprehensible |cat", "incomprehensible |cat", 90},
        {"漢字漢字漢字漢字漢字漢字|漢字漢字漢字\n|漢字", "漢字漢字漢字漢字漢|字漢字漢字漢字漢字\n|漢字", 120},
    };
    for (const auto& c : cases) {
        std::string text(c.centred);
        std::erase(text, '|');
        style.alignment.x = 0;
        EXPECT_EQ(Broken(text, c.width), c.onTheLeft);
        style.alignment.x = 0.5f;
        EXPECT_EQ(Broken(text, c.width), c.centred);
    }
}

// 漢字 with a reading of half the size: back by half of both widths, up and small, then on to the end of the
// base.
constexpr std::string_view ruby =
    "<whole>漢字<gap=-60><raise=1><size=50>かな</size><raise=0><gap=20></whole>";

// The base is 2 * 40 = 80 wide and the reading 2 * 20 = 40, so the way back is 40 + 20 = 60. The
// reading then ends at 60, and the gap of 20 leads on to 80.
TEST_F(TextLayoutTest, KeepsRubyAboveItsBase) {
    for (const std::string before : {"一", "一一"}) {  // the second leaves too little room for it
        const TextLayout layout = LayOut(before + std::string(ruby) + "一", {0, 0, 130, 500});
        // Tags have no entries, so the base follows directly on the letters before it, and the
        // reading on the base.
        const std::size_t at = CodePoints(before).size();
        const Rect first = PlaceOf(layout, at), second = PlaceOf(layout, at + 1);
        const Rect reading1 = PlaceOf(layout, at + 2), reading2 = PlaceOf(layout, at + 3);
        const float baseMiddle = (first.Centre().x + second.Centre().x) / 2;
        EXPECT_THAT((reading1.Centre().x + reading2.Centre().x) / 2, FloatNear(baseMiddle, 2)) << before;
        EXPECT_THAT(reading2.Centre().x - reading1.Centre().x, FloatNear(20, 2)) << before;
        // Middles lie 0.38 of a letter's size above its own baseline. The reading's baseline is 40
        // up, so the distance is 40 + 0.38 * 20 - 0.38 * 40.
        EXPECT_THAT(reading1.Centre().y - first.Centre().y, FloatNear(40 - 0.38f * 20, 2)) << before;
    }
    // The reading's steps cancel out (-60 + 40 + 20 = 0), which leaves 80 for the base and 40 for
    // the last letter.
    EXPECT_THAT(TextLayout::PreferredWidth(std::string(ruby) + "一", style), FloatNear(120, 0.1f));
}

TEST_F(TextLayoutTest, ShrinksUntilTheTextFits) {
    style.shrinks = true;
    style.wraps = false;
    EXPECT_EQ(LayOut("漢字漢字", {0, 0, 160, 60}).size, 40);
    // Four letters need 160 at size 40, so a width of 100 allows 40 * 100 / 160 = 25. In the next
    // case the height decides, a line being 1.448 of the size high.
    EXPECT_THAT(LayOut("漢字漢字", {0, 0, 100, 60}).size, FloatNear(25, 0.5f));
    EXPECT_THAT(LayOut("漢字漢字", {0, 0, 160, 40}).size, FloatNear(40 / 1.448f, 0.5f));
    // What tags say in units shrinks along.
    const TextLayout half = LayOut("漢<gap=80>字", {0, 0, 80, 100});
    // At size 40 the line would take 40 + 80 + 40 = 160, twice the width. At half of that, the
    // letter's 20 and the gap's 40 make 60.
    EXPECT_THAT(PlaceOf(half, 1).x - PlaceOf(half, 0).x, FloatNear(60, 2));
    // Words stay whole as long as that goes.
    style.wraps = true;
    EXPECT_LT(LayOut("one incomprehensible", {0, 0, 200, 300}).size, 25);
}

TEST_F(TextLayoutTest, EndsInAnEllipsisWhereItLeavesItsRectangle) {
    style.overflow = TextStyle::Overflow::Ellipsis;
    // A visible entry may be the ellipsis itself. In the second case four places of 40 fit, so
    // three letters stay, the fourth entry shows the ellipsis and the fifth nothing. A height of
    // 120 holds two lines of about 58. Spaces at the end may hang over the edge without calling
    // for an ellipsis.
    const struct {
        std::string_view text;
        bool wraps;
        float width, height;
        std::string_view visible;  // an ellipsis is one of the letters
    } cases[]{
        {"漢字漢字", false, 160, 60, "1111"},      {"漢字漢字漢", false, 160, 60, "11110"},
        {"漢字 漢字", false, 140, 60, "11010"},  // not in the place of the space
        {"漢字漢字漢字", true, 80, 120, "111100"}, {"漢\n字\n漢", true, 80, 120, "10101"},
        {"漢字漢", true, 80, 500, "111"},          {"漢字  ", false, 80, 60, "1100"},
    };
    for (const auto& c : cases) {
        style.wraps = c.wraps;
        const TextLayout layout = LayOut(c.text, {0, 0, c.width, c.height});
        std::string visible;
        float right = 0;
        for (std::size_t i = 0; i < layout.entries.size(); ++i) {
            visible += layout.entries[i].visible ? '1' : '0';
            right = std::max(right, PlaceOf(layout, i).Centre().x);
        }
        EXPECT_EQ(visible, c.visible) << c.text;
        EXPECT_LT(right, c.width) << c.text;
    }
}

TEST_F(TextLayoutTest, LiesWhereItsAlignmentSays) {
    const Rect rect{0, 0, 200, 200};
    const Rect topLeft = PlaceOf(LayOut("漢", rect), 0);
    style.alignment = {1, 0};
    const Rect bottomRight = PlaceOf(LayOut("漢", rect), 0);
    EXPECT_THAT(bottomRight.x - topLeft.x, FloatNear(160, 0.01f));
    // A line is 1.448 * 40 high, and the rest of the 200 is the way from top to bottom. The
    // tolerance leaves room for the rounded baseline.
    EXPECT_THAT(topLeft.y - bottomRight.y, FloatNear(200 - 1.448f * 40, 1));
    style.alignment = {0.5f, 1};
    const TextLayout lines = LayOut("漢\n字漢字", rect);
    EXPECT_THAT(PlaceOf(lines, 0).Centre().x, FloatNear(100, 1));
    // Entry 3 is the middle letter of the second line, as the line break has entry 1. Each line is
    // centred by itself.
    EXPECT_THAT(PlaceOf(lines, 3).Centre().x, FloatNear(100, 1));
}

TEST_F(TextLayoutTest, ColoursOnlyWhatTagsColour) {
    const TextLayout layout("漢<color=#ff0000>字", style, {0, 0, 100, 100}, {255, 255, 255, 128});
    EXPECT_EQ(layout.parts[0].mesh.vertices[0].colour, Color32(255, 255, 255, 128));
    // Vertex 4 begins the second letter. The tag replaces red, green and blue, while the alpha of
    // 128 from the layout's colour still holds.
    EXPECT_EQ(layout.parts[0].mesh.vertices[4].colour, Color32(255, 0, 0, 128));
}

TEST_F(TextLayoutTest, WithoutAFontItKeepsItsEntries) {
    style.font = {};
    // Three letters, a space and five letters: a caller can still go by the entries although
    // nothing can be drawn.
    EXPECT_EQ(LayOut("two <size=50>words").entries.size(), 9);
    EXPECT_EQ(TextLayout::PreferredWidth("two words", style), 0);
}

}  // namespace
}  // namespace engine
