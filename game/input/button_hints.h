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
    /// With `forPad` the buttons have the game's names for pads, otherwise those of keyboard and mouse.
    std::string Fill(std::string_view text, bool forPad);
    /// The pictures that the store's client has of buttons, for the text's label.
    std::vector<Ref<Sprite>> Pictures() const;

private:
    std::string NamesOnPad(std::string_view buttons);

    std::vector<ControllerGlyphView::Glyph> glyphs;
};

}  // namespace mirelane
