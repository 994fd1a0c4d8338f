/*
 * Breaks a text into lines by measuring it unit by unit against the label's width. SetTextLimited
 * keeps the text and the limit, Wrap puts the units from SplitUnits together with breaks of its
 * own, and ApplyText gives the result to the label. Widths are those of the moment, so a resized
 * label needs Refresh, which wraps the kept text again.
 */
#include "game/message/text/line_wrapper.h"

#include "engine/base/utf8.h"
#include "engine/text/break_rules.h"

namespace mirelane {
namespace {

const Registered<LineWrapper> registeredLineWrapper;

constexpr std::string_view wideSpace = "　";

// Zero stands for the missing neighbour at either end of a text, and belongs to no set.
bool IsIn(std::u32string_view set, char32_t character) {
    return character != 0 && set.find(character) != set.npos;
}

}  // namespace

bool LineWrapper::IsCannotStart(char32_t c) { return IsIn(neverFirst, c); }
bool LineWrapper::IsCannotEnd(char32_t c) { return IsIn(neverLast, c); }
bool LineWrapper::IsNoSplit(char32_t c) { return (c > ' ' && c < 0x7F) || (c >= 0xA1 && c < 0x2000); }

std::vector<std::string> LineWrapper::SplitUnits(std::string_view text) {
    std::vector<std::string> units;
    std::u32string unit;
    bool inQuotes = false;
    // A space is gathered with the word behind it and parted from it here: "Hi you" closes "Hi"
    // and then " you", which gives "Hi", " " and "you". If that word begins with what may not
    // begin a line, space and word join the unit before, so that no break can come between.
    const auto close = [&](bool isWord) {
        if (unit.empty()) return;
        const bool spaced = unit[0] == ' ';
        if (isWord && spaced && !units.empty() && unit.size() >= 2 &&
            (IsCannotStart(unit[1]) || (unit[1] == '"' && inQuotes && unit.size() == 2))) {
            units.back() += ToUtf8(unit);
        } else {
            if (spaced) units.emplace_back(" ");
            if (unit.size() > spaced) units.push_back(ToUtf8(std::u32string_view(unit).substr(spaced)));
        }
        unit.clear();
    };

    const std::u32string all = CodePoints(text);
    for (std::size_t i = 0; i < all.size(); ++i) {
        const char32_t now = all[i], before = i > 0 ? all[i - 1] : 0;
        const char32_t next = i + 1 < all.size() ? all[i + 1] : 0;
        if (now == '\n') {
            close(false);
            units.emplace_back("\n");
            continue;
        }
        unit += now;
        const bool isWord = IsNoSplit(now);
        const bool holdsNext = next && (IsNoSplit(next) || IsCannotStart(next) || IsCannotEnd(now));
        if (!holdsNext || (!isWord && IsCannotEnd(before)))
            close(isWord);
        else if (now == '"')
            inQuotes = !inQuotes;
    }
    return units;
}

void LineWrapper::SetTextLimited(std::string newText, int newMaxLines) {
    text = std::move(newText);
    maxLines = newMaxLines;
    Apply();
}

void LineWrapper::Refresh() {
    if (applied) Apply();
}

void LineWrapper::ApplyText(std::string_view anyText) {
    // The label's own wrapping could add breaks to those chosen by Wrap.
    Label().style.wraps = false;
    Label().SetText(Wrap(anyText));
    applied = true;
}

float LineWrapper::Measure(std::string_view anyText) const { return Label().PreferredWidth(anyText); }

std::string LineWrapper::Wrap(std::string_view anyText) const {
    const float room = GetWidth();
    const float space = MeasureGapWidth();

    std::string wrapped;
    float width = 0;
    int lines = 1;
    bool atStart = true;
    for (const std::string& unit : SplitUnits(anyText)) {
        const bool isSpace = unit == " ";
        const float unitWidth = isSpace ? space : Measure(unit);
        width = unit == "\n" ? 0 : width + unitWidth;
        // With room for 100 and 80 used, a unit of 30 would make 110, so it starts a new line of
        // width 30. The second test fails for the first unit of a line: one that is too wide by
        // itself gets no empty line before it.
        if (width > room && width > unitWidth) {
            wrapped += '\n';
            atStart = true;
            ++lines;
            width = unitWidth;
        }
        // Asked only of the first unit of the text and of each line begun above, so spaces after
        // the text's own line breaks stay.
        const bool dropped = std::exchange(atStart, false) && (isSpace || unit == wideSpace);
        if (dropped)
            width = 0;
        else if (maxLines < 1 || lines <= maxLines)
            wrapped += unit;
    }
    return wrapped;
}

}  // namespace mirelane
