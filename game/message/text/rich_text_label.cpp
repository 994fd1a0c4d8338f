/*
 * Converts the game's markup into the engine's and records, letter by letter, what those who
 * animate the text need to know. SetText keeps the raw markup, ConvertMarkup fills in the player's
 * words and runs a Conversion over the tokens, and MarkRuns then goes over the finished records.
 * The raw text is kept because a new font changes the measured widths, so that SetFont has to
 * convert it again.
 */
#include "game/message/text/rich_text_label.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/foundation/singleton.h"
#include "game/message/text/text_markup.h"

namespace mirelane {
namespace {

const Registered<RichTextLabel> registeredRichTextLabel;

using Kind = TextToken::Kind;

// The search goes on behind the inserted words, so a word that contains its own mark can't loop
// forever.
void ReplaceAll(std::string& text, std::string_view mark, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; at += with.size())
        text.replace(at, mark.size(), with);
}

// In "a——b c" the first dash gets `runStart`, while the second dash, "b" and the space get
// `beforeNonRun`. The last letter has nothing after it and keeps false.
void MarkRuns(std::vector<CharacterRecord>& records) {
    constexpr char32_t runCharacter = U'—';
    const auto first = std::ranges::find(records, runCharacter, &CharacterRecord::character);
    if (first == records.end()) return;
    first->runStart = true;
    for (auto next = first + 1; next != records.end(); ++next)
        std::prev(next)->beforeNonRun = next->character != runCharacter;
}

// Turns the game's markup into the engine's, and notes what each letter is.
class Conversion {
public:
    Conversion(const RichTextLabel& label, std::string_view text) : label(label) {
        if (label.alternateLayout) Add("<raise=", baseline, ">");
        Convert(text);
        if (label.alternateLayout) shown += "</raise>";
    }

    std::string shown;
    std::vector<CharacterRecord> records;

private:
    void Add(std::string_view before, float number, std::string_view behind) {
        shown.append(before).append(ToText(number)).append(behind);
    }

    void Convert(std::string_view text) {
        while (!text.empty()) {
            const TextToken token = TakeToken(text);
            switch (token.kind) {
                case Kind::Letter:
                    AppendUtf8(shown, token.letter);
                    // `wait` holds for every letter and picture until the next wait tag changes
                    // it, also across readings.
                    records.push_back({.character = token.letter, .wait = wait});
                    break;
                case Kind::Picture:
                    shown += token.shown;
                    records.push_back({.value = ToInt(token.number), .wait = wait});
                    break;
                case Kind::Tag: shown += token.shown; break;
                case Kind::Wait: wait = token.number; break;
                case Kind::Ruby: AddRuby(token); break;
            }
        }
    }

    void AddRuby(const TextToken& ruby) {
        // Without readings only the base leaves records, so their number still fits the letters
        // shown.
        if (!label.rubyShown) return Convert(ruby.base);

        // The one that is less wide stands above or below the middle of the other.
        const float base = WidthOf(ruby.base), reading = WidthOf(ruby.reading) * label.rubyScale;
        // With a base of 40 and a scaled reading of 20 the margin is 10: the base ends at 40, the
        // gap of -30 leads back to 10, the reading ends at 30 and the last gap returns to 40. With
        // 20 and 40 the margin is -10: the base fills 10 to 30, and the reading 0 to 40.
        const float margin = (base - reading) / 2;
        shown += "<whole>";
        if (margin < 0) Add("<gap=", -margin, ">");
        const std::size_t first = records.size();
        Convert(ruby.base);
        // A base made of tags alone adds no records, and `back()` would then mark a letter before
        // it.
        if (records.size() > first) records[first].firstBase = records.back().lastBase = true;

        Add("<gap=", -(base + reading) / 2, ">");
        // With the default scale and offset `lift` is 0.5: the text stands at -0.5 and the reading
        // at 0.5, or at 0 and 1 without the alternate layout.
        Add("<raise=", baseline + 2 * lift, ">");
        Add("<size=", label.rubyScale * 100, ">");
        const std::size_t firstOfReading = records.size();
        Convert(ruby.reading);
        for (std::size_t i = firstOfReading; i < records.size(); ++i) records[i].reading = true;
        shown += "</size></raise>";
        if (margin > 0) Add("<gap=", margin, ">");
        shown += "</whole>";
    }

    float WidthOf(std::string_view markup) const {
        std::string text;
        while (!markup.empty()) text += TakeToken(markup).shown;
        return label.PreferredWidth(text);
    }

    // Has to stay above `lift` and `baseline`, which are initialised from it in the order of
    // declaration.
    const RichTextLabel& label;
    const float lift = label.rubyOffset * label.rubyScale;
    const float baseline = label.alternateLayout ? -lift : 0;
    float wait = -1;
};

}  // namespace

void RichTextLabel::Awake() {
    effect = RequireComponent<UiGraphicEffect>(*this);
    SetText(rawText);  // a prefab may have given the font behind the text
}

void RichTextLabel::SetText(std::string markup) {
    rawText = std::move(markup);
    TextLabel::SetText(ConvertMarkup(rawText));
}

std::string RichTextLabel::ConvertMarkup(std::string text) {
    // {B} goes first, so an {A} inside the player's text for {B} is replaced too, but not the
    // other way round.
    ReplaceAll(text, "{B}", styleTextB);
    ReplaceAll(text, "{A}", styleTextA);
    Conversion converted(*this, text);
    records = std::move(converted.records);
    MarkRuns(records);
    // An empty text stays empty, instead of becoming a pair of raise tags around nothing.
    return text.empty() ? "" : std::move(converted.shown);
}

UiGraphicEffect& RichTextLabel::ChangeEffect() {
    effect->MarkDirty();
    return *effect;
}

void RichTextLabel::SetFont(const Ref<Font>& font) {
    if (style.font == font) return;
    style.font = font;
    SetText(rawText);
}

}  // namespace mirelane
