/*
 * Checks how written text becomes letters on the screen. The first test covers the plain text that
 * TextMarkup leaves of marks and readings; the RichTextLabel tests compare the records kept for
 * each letter with the laid out entries and their corners. The last test covers LineWrapper, first
 * the units it will not part and then the breaks it writes into a TextLabel. Letter widths are
 * known from the font of the fixture, which is what makes the positions and breaks predictable.
 */
#include "game/message/text/line_wrapper.h"
#include "game/message/text/text_markup.h"
#include "tests/message/message_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

// A reading gives way to its base word, and a written \n becomes a real line break. Marks that are
// not well formed stay as text: brackets without a bar or with an empty reading, a wait that is no
// number, a tag that is never closed.
TEST(TextMarkupTest, PlainTextKeepsOnlyWhatIsRead) {
    const struct {
        std::string_view text, plain;
    } cases[]{
        {"", ""},
        {"The [lane|path] is <wait=0.5>dark</wait>.", "The lane is dark."},
        {R"(<small>two\nlines</small> <picture=3>)", "two\nlines "},
        {"[<color=#ff0000>小径</color>|こみち]", "小径"},
        {"[sigh] a < b, [a|], <wait=soon>, <wait=1", "[sigh] a < b, [a|], <wait=soon>, <wait=1"},
    };
    for (const auto& [text, plain] : cases) EXPECT_EQ(TextMarkup::ConvertTags(text, false), plain);
    // With true both kinds of line break are dropped, the written and the real one. StripRuby
    // removes readings alone and leaves tags and written breaks as they are.
    EXPECT_EQ(TextMarkup::ConvertTags("a\\nb\nc", true), "abc");
    EXPECT_EQ(TextMarkup::StripRuby("<wait=1>[lane|path]\\n[sigh]"), "<wait=1>lane\\n[sigh]");
}

class RichTextTest : public MessageTextTest {
protected:
    // Corner 0 lies on the left edge of a letter and corner 2 on its right edge.
    static float Left(RichTextLabel& label, std::size_t letter) {
        return label.PlainCorners(letter)[0].position.x;
    }
    static float Right(RichTextLabel& label, std::size_t letter) {
        return label.PlainCorners(letter)[2].position.x;
    }
};

TEST_F(RichTextTest, DashesAreMarked) {
    RichTextLabel& label = Label();
    label.SetText("a——bc");
    std::string marks;
    // runStart is asked first, so a letter with both marks would show as '<'. Expected is '<' at
    // the first dash, then '>' at the second dash and at the b after it.
    for (const auto& record : label.GetCharacterRecords())
        marks += record.runStart ? '<' : record.beforeNonRun ? '>' : '.';
    EXPECT_EQ(marks, ".<>>.");
}

// Whatever is written, the letters and their records are as many.
TEST_F(RichTextTest, EveryLetterHasItsRecord) {
    RichTextLabel& label = Label();
    // The first style text names the second, which holds a reading, so a text with {A} and {B}
    // covers styles within styles.
    label.styleTextA = "Quay of {B}";
    label.styleTextB = "[灯|ひ]";
    // Among the cases are marks inside a base word, waits within waits, a closing tag that does
    // not fit its opening one, a letter of four bytes, and one whose three bytes are parted by a
    // mark.
    for (const std::string text :
         {"", "plain", "a b\nc\\nd", "[小径|こみち]", "[小<wait=1>径|<color=#ff0000>こみち</color>]x",
          "<wait=1><wait=0.2>ab</wait></wait>c", "<small>𠮷</small><picture=1>", "{A}, {B}",
          "<raise=1>a</size>[b|c", "\xE3<wait=1>\x81\x82"}) {
        for (const bool ruby : {true, false}) {
            label.rubyShown = label.alternateLayout = ruby;
            label.SetText(text);
            EXPECT_EQ(label.GetCharacterRecords().size(), label.Entries().size()) << text << ruby;
        }
    }
}

struct DecimalComma : std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
};

// Also for players who write numbers in another way.
TEST_F(RichTextTest, RecordsTellWaitsAndReadings) {
    // The locale takes ownership of the facet, so nothing deletes it here. With a decimal comma in
    // force, a number read by the rules of the locale would not come out as 0.25.
    const std::locale usual = std::locale::global(std::locale(std::locale(), new DecimalComma));
    RichTextLabel& label = Label();
    // The second of two marks in a row is the one that counts.
    label.SetText("<wait=9><wait=0.25>a[小径|こみ]</wait>b<picture=7>");
    std::string found;
    for (const CharacterRecord& record : label.GetCharacterRecords()) {
        // Two signs for each letter: its part in a reading, then its wait, where a blank stands
        // for -1, meaning none. A '?' would show that the 9 had won or that 0.25 was misread.
        found += record.reading ? 'r' : record.firstBase ? 'f' : record.lastBase ? 'l' : '.';
        found += record.wait == 0.25f ? '!' : record.wait == -1 ? ' ' : '?';
    }
    // The letters are a, the two of the base, the two of the reading, b and the picture. One
    // closing tag ends both waits, so the last two have none.
    EXPECT_EQ(found, ".!f!l!r!r!. . ");
    EXPECT_EQ(label.GetCharacterRecords().back().value, 7);
    EXPECT_EQ(label.GetCharacterRecords().size(), label.Entries().size());
    // The locale holds for the whole process and has to be put back for the tests that follow.
    std::locale::global(usual);
}

TEST_F(RichTextTest, ReadingsStandAboveTheMiddleOfTheirWord) {
    RichTextLabel& label = Label();
    const struct {
        std::string_view text;
        std::size_t bases, readings;  // as many letters
        float width;                  // of both together
    } cases[]{{"[小径道|みち]一", 3, 2, 300}, {"[灯|ともしび]一", 1, 4, 200}};
    // Letters come in the order base, reading, rest. In the first case the base takes 0 to 2, the
    // reading 3 and 4, and the next letter is 5. The wider of the two sets the width: three base
    // letters of 100 make 300, while four reading letters of 50 make 200 over a single base
    // letter.
    for (const auto& [text, bases, readings, width] : cases) {
        label.SetText(std::string(text));
        const float left = label.GetRect().x;
        const std::size_t after = bases + readings;
        const float middleOfBase = (Left(label, 0) + Right(label, bases - 1)) / 2;
        const float middleOfReading = (Left(label, bases) + Right(label, after - 1)) / 2;
        EXPECT_NEAR(middleOfBase, left + width / 2, 6) << text;
        EXPECT_NEAR(middleOfReading, left + width / 2, 6) << text;
        EXPECT_NEAR(Left(label, after), left + width, 12) << text;
        // The lower edge of the reading may reach at most 12 below the upper edge of the base.
        EXPECT_GE(label.PlainCorners(bases)[0].position.y, label.PlainCorners(0)[1].position.y - 12) << text;
    }

    label.rubyShown = false;
    label.SetText("[灯|ともしび]一");
    EXPECT_EQ(label.Entries().size(), 2u);
}

TEST_F(RichTextTest, LinesBreakBetweenUnits) {
    // An opening bracket stays with the letter after it, closing marks with the letter before.
    // Spaces and line breaks are units of their own, save for the space before a French question
    // mark.
    EXPECT_THAT(LineWrapper::SplitUnits("「灯り」が、ともる。"),
                ElementsAre("「灯", "り」", "が、", "と", "も", "る。"));
    EXPECT_THAT(LineWrapper::SplitUnits("He said: \"no\" to\nit"),
                ElementsAre("He", " ", "said:", " ", "\"no\"", " ", "to", "\n", "it"));
    EXPECT_THAT(LineWrapper::SplitUnits("Quoi ? Non"), ElementsAre("Quoi ?", " ", "Non"));

    auto& object = GameObject::New("plain", canvas.Get(), GameObject::Kind::Rect);
    auto& label = object.AddComponent<TextLabel>();
    label.style.font = font;
    label.style.size = 100;
    // Room for four letters of 100 with 10 to spare.
    label.Rectangle().SetSize({410, 400});
    auto& wrapper = object.AddComponent<LineWrapper>();
    label.SetText("not its own");
    // The wrapper has been given no text yet, so a refresh must not touch what others have written
    // into the label.
    wrapper.Refresh();
    EXPECT_EQ(label.Text(), "not its own");

    // What may not begin a line takes the letter before it along; a space at a break goes.
    wrapper.SetText("灯りのと、もる");
    EXPECT_EQ(label.Text(), "灯りの\nと、もる");
    wrapper.SetText("灯り灯り 径");
    EXPECT_EQ(label.Text(), "灯り灯り\n径");
    // Ten letters would need three lines. The limit keeps two of four letters each and leaves the
    // break after the second.
    wrapper.SetTextLimited("一二三四五六七八九十", 2);
    EXPECT_EQ(label.Text(), "一二三四\n五六七八\n");
    // A unit wider than the line is not cut; it runs over and the next one starts a new line.
    wrapper.SetText("averyverylongword 一");
    EXPECT_EQ(label.Text(), "averyverylongword\n一");
    // Width and size take effect with Refresh, which wraps the wrapper's own text anew, so breaks
    // from an earlier pass do not remain.
    wrapper.SetWidth(4000);
    wrapper.Refresh();
    EXPECT_EQ(label.Text(), "averyverylongword 一");
    wrapper.SetFontSize(1000);
    wrapper.Refresh();
    EXPECT_EQ(label.Text(), "averyverylongword\n一");
}

}  // namespace
}  // namespace mirelane
