#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Shows on an image which button of the player's controller does something.
class ControllerGlyphView final : public Component {
public:
    Ref<Image> image;  // that of its own object, unless a prefab says another
    /// Actions of SteamInputController; the first one that has a picture is shown.
    std::vector<std::string> glyphActionNames;
    /// The button of a common pad that is shown instead when none has one, by the client's number.
    int fallbackXboxOrigin = 0;
    Color highlightColor{1, 0.5f, 0, 1}, normalColor;
    /// Its size becomes that of each picture.
    Rect spriteRect{0, 0, 1, 1};

    struct Glyph {
        Owned<Texture> texture;
        Owned<Sprite> sprite;
    };
    // New ones for whoever shows them himself; null without a picture.
    Owned<Texture> GetGlyphTexture() const;
    Glyph CreateGlyphSprite();

    /// For the controller that is there now. Done once, at the start; without a picture nothing changes.
    void Refresh();
    Color GetColor(bool highlighted) const { return highlighted ? highlightColor : normalColor; }

    void Start() override;
    static void Describe(auto& v) {
        v.Field("image", &ControllerGlyphView::image);
        v.Field("glyphActionNames", &ControllerGlyphView::glyphActionNames);
        v.Field("fallbackXboxOrigin", &ControllerGlyphView::fallbackXboxOrigin);
        v.Field("highlightColor", &ControllerGlyphView::highlightColor);
        v.Field("normalColor", &ControllerGlyphView::normalColor);
        v.Field("spriteRect", &ControllerGlyphView::spriteRect);
    }

private:
    Glyph shown;
};

}  // namespace mirelane
