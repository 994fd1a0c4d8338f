/*
 * Turns a button into a texture by way of a picture file whose path the store's client gives. Both
 * public functions only say how to find the path; LoadGlyph calls them back with the client, then
 * reads, decodes and wraps the result. Because the lookup runs inside LoadGlyph, its exceptions
 * become null as well.
 */
#include "game/input/controller_glyph_cache.h"

#include "engine/app/application.h"
#include "engine/assets/files.h"
#include "engine/pictures/decode.h"
#include "game/input/steam_input_controller.h"

namespace mirelane::ControllerGlyphCache {
namespace {

// The try spans the whole body, findPath included. Data that can't be decoded gives null without
// an exception.
Owned<Texture> LoadGlyph(std::invocable<StoreClient&> auto findPath) try {
    auto picture = DecodePicture(Files::Read(findPath(*application.store)));
    return picture ? MakeOwned<Texture>(std::move(*picture)) : Owned<Texture>();
} catch (const std::exception&) {
    return {};
}

}  // namespace

Owned<Texture> GetGlyphForAction(std::string_view action, int controllerIndex) {
    return LoadGlyph([&](StoreClient& client) -> std::string {
        const auto controllers = client.Controllers();
        // Without this check the fallback to controller 0 below would have nothing to point at.
        if (controllers.empty() || action.empty()) return {};
        const bool isThere = controllerIndex >= 0 && controllerIndex < std::ssize(controllers);
        const auto origins = client.ActionOrigins(At(controllers, isThere ? controllerIndex : 0),
                                                  client.FindActionSet(SteamInputController::actionSets[0]),
                                                  client.FindDigitalAction(action));
        return origins.empty() ? std::string() : client.GlyphOfOrigin(origins.front());
    });
}

Owned<Texture> GetGlyphForXboxOrigin(int origin) {
    return LoadGlyph([&](StoreClient& client) { return client.GlyphOfPadButton(origin); });
}

}  // namespace mirelane::ControllerGlyphCache
