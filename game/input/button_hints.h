#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/input/controller_glyph_view.h"

namespace mirelane {

/// Fills in the buttons of a text. They stand there as `{Enter|South}`: first what keyboard and mouse have
/// for it, then the game's own names, for pads.
class ButtonHints {
public:
    /// For whoever plays on a pad, or on anything else.
    std::string Fill(std::string_view text, bool forPad);
    /// For the text's label: the buttons that the store's client has pictures of.
    std::vector<Ref<Sprite>> Pictures() const;

private:
    std::string NamesOnPad(std::string_view buttons);

    std::vector<ControllerGlyphView::Glyph> glyphs;
};

}  // namespace mirelane
