/*
 * Makes a tiny named sprite per call and keeps it and its texture alive as long as the shelf,
 * since callers get only a Ref.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/sprite.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Sprites that differ only in their names.
class SpriteShelf {
public:
    Ref<Sprite> operator()(std::string name) {
        textures.push_back(MakeOwned<Texture>(1, 1));
        sprites.push_back(MakeOwned<Sprite>(textures.back()));
        sprites.back()->name = std::move(name);
        return sprites.back();
    }

private:
    // Declared before the sprites, so the textures are destroyed after the sprites that use them.
    std::vector<Owned<Texture>> textures;
    std::vector<Owned<Sprite>> sprites;
};

}  // namespace mirelane
