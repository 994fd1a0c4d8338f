#pragma once

#include "engine/pictures/texture.h"
#include "game/foundation/prelude.h"

/// The pictures of buttons that the store's client keeps. Each call makes a new texture. Whatever goes wrong,
/// the answer is null: the client's files are not ours to complain about.
namespace mirelane::ControllerGlyphCache {

/// The button for an action of SteamInputController. A controller that isn't there stands for the first one.
Owned<Texture> GetGlyphForAction(std::string_view action, int controllerIndex);
/// The button of a common pad, by the client's number.
Owned<Texture> GetGlyphForXboxOrigin(int origin);

}  // namespace mirelane::ControllerGlyphCache
