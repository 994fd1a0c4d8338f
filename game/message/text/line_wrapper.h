#pragma once

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Breaks the lines of the plain text beside it where Japanese and Latin texts allow it, and can leave out
/// what goes beyond a number of lines.
class LineWrapper final : public Component {
public:
    void SetText(std::string newText) { SetTextLimited(std::move(newText), 0); }
    /// Up to 0 lines means all.
    void SetTextLimited(std::string newText, int newMaxLines);
    /// To be called after a change of the label's width or size. A label that was never written to stays.
    void Refresh();
    void Apply() { ApplyText(text); }
    /// Shows a text without keeping it.
    void ApplyText(std::string_view anyText);

    /// The text as it would be shown: it fits the label's width, unless one unit alone is too wide.
    std::string Wrap(std::string_view anyText) const;
    float Measure(std::string_view anyText) const;
    /// The width of a space between letters; measured alone, a space has none.
    float MeasureGapWidth() const { return Measure("x x") - Measure("xx"); }

    // These are the label's. Its text is wrapped anew by `Refresh`.
    float GetWidth() const { return Label().GetRect().width; }
    void SetWidth(float width) { Label().Rectangle().SetSize(0, width); }
    float GetFontSize() const { return Label().style.size; }
    void SetFontSize(float size) { Label().style.size = size; }

    /// What no line break may tear apart: words with their punctuation, single ideographs. Spaces and line
    /// breaks are units of their own.
    static std::vector<std::string> SplitUnits(std::string_view text);
    // What may not begin a line, and what may not end one.
    static bool IsCannotStart(char32_t character);
    static bool IsCannotEnd(char32_t character);
    /// What words, numbers and tags are made of.
    static bool IsNoSplit(char32_t character);

private:
    TextLabel& Label() const { return *RequireComponent<TextLabel>(*this); }

    std::string text;
    int maxLines = 0;
    bool applied = false;
};

}  // namespace mirelane
