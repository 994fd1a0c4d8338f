#include "game/input/controller_glyph_view.h"

#include "engine/app/application.h"
#include "engine/assets/files.h"
#include "engine/pictures/decode.h"
#include "game/input/steam_input_controller.h"
#include "game/platform/steam.h"

namespace mirelane {
namespace {

const Registered<ControllerGlyphView> registeredControllerGlyphView;

/// Where the client keeps the picture of what does the action on the first controller; empty for none.
std::string GlyphOfAction(std::string_view action) {
    StoreClient& client = *application.store;
    const auto controllers = client.Controllers();
    if (controllers.empty() || action.empty()) return {};
    const auto origins =
        client.ActionOrigins(controllers.front(), client.FindActionSet(SteamInputController::actionSet),
                             client.FindDigitalAction(action));
    return origins.empty() ? std::string() : client.GlyphOfOrigin(origins.front());
}

/// Null for a file that is missing or no picture: the client's files are not ours to complain about.
Owned<Texture> LoadGlyph(const std::string& path) {
    if (!Files::Exists(path)) return {};
    auto picture = DecodePicture(Files::Read(path));
    return picture ? MakeOwned<Texture>(std::move(*picture)) : Owned<Texture>();
}

}  // namespace

void ControllerGlyphView::Start() {
    if (!image) image = GetComponent<Image>();
    if (SteamLaunchBootstrap::IsSteamEnabled()) Refresh();
}

void ControllerGlyphView::Refresh() {
    Owned<Texture> glyph;
    for (const std::string& action : glyphActionNames)
        if (!glyph) glyph = LoadGlyph(GlyphOfAction(action));
    if (!glyph) glyph = LoadGlyph(application.store->GlyphOfPadButton(fallbackXboxOrigin));
    if (!glyph || !image) return;

    texture = std::move(glyph);
    sprite = MakeOwned<Sprite>(texture);
    image->sprite = sprite;
    image->color.a = 1;
}

}  // namespace mirelane
