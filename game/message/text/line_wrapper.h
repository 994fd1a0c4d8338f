#pragma once

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Breaks the lines of the plain text beside it where Japanese and Latin texts allow it, and can leave out
/// what goes beyond a number of lines.
class LineWrapper final : public Component {
public:
    void SetText(std::string newText) { SetTextLimited(std::move(newText), 0); }
    /// Up to 0 lines means all.
    void SetTextLimited(std::string newText, int newMaxLines);
    /// After a change of the label's width or size. A label that it has never written to stays as it is.
    void Refresh();
    void Apply() { ApplyText(text); }
    /// Shows a text without keeping it.
    void ApplyText(std::string_view anyText);

    /// As it would be shown: fits the label's width, unless one unit alone is too wide.
    std::string Wrap(std::string_view anyText) const;
    float Measure(std::string_view anyText) const;
    /// Of a space between letters; alone it has no width.
    float MeasureGapWidth() const { return Measure("x x") - Measure("xx"); }

private:
    std::string text;
    int maxLines = 0;
    bool applied = false;
};

/// What no line break may tear apart: words with their punctuation, single ideographs. Spaces and line breaks
/// are units of their own.
std::vector<std::string> SplitUnits(std::string_view text);

}  // namespace mirelane
