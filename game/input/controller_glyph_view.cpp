/*
 * Finds a picture for one of the configured actions and puts it on an image. Start refreshes once
 * if Steam is enabled; Refresh builds a complete glyph before it touches anything shown, so a
 * failure leaves the image as it was.
 */
#include "game/input/controller_glyph_view.h"

#include "game/input/controller_glyph_cache.h"
#include "game/platform/steam/steam_launch_bootstrap.h"

namespace mirelane {

static const Registered<ControllerGlyphView> registeredControllerGlyphView;

void ControllerGlyphView::Start() {
    if (!image) image = GetComponent<Image>();
    if (SteamLaunchBootstrap::IsSteamEnabled()) Refresh();
}

Owned<Texture> ControllerGlyphView::GetGlyphTexture() const {
    for (const std::string& action : glyphActionNames)
        if (auto texture = ControllerGlyphCache::GetGlyphForAction(action, 0)) return texture;
    return ControllerGlyphCache::GetGlyphForXboxOrigin(fallbackXboxOrigin);
}

ControllerGlyphView::Glyph ControllerGlyphView::CreateGlyphSprite() {
    Glyph glyph{GetGlyphTexture(), {}};
    if (!glyph.texture) return glyph;
    // Only the size follows the picture; x and y stay as configured.
    spriteRect.width = static_cast<float>(glyph.texture->Width());
    spriteRect.height = static_cast<float>(glyph.texture->Height());
    glyph.sprite = MakeOwned<Sprite>(glyph.texture, spriteRect, Vector2(0, 0));
    return glyph;
}

void ControllerGlyphView::Refresh() {
    Glyph glyph = CreateGlyphSprite();
    if (!glyph.sprite || !image) return;
    // The view has to keep the glyph, since it owns the sprite that the image is given next.
    shown = std::move(glyph);
    image->sprite = shown.sprite;
    // Comes after the check above, so an image set up as transparent appears only once it has a
    // picture.
    image->color.a = 1;
}

}  // namespace mirelane
