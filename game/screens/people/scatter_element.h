#pragma once

#include <array>
#include <vector>

#include "engine/scene/transform.h"
#include "game/actors/views/interface_views.h"

namespace mirelane {

class ScatterSpawner;

/// Pairs of sprites: a dark one, then its light one.
struct ScatterSpriteSet {
    std::vector<Ref<Sprite>> sprites;

    static void Describe(auto& v) { v.Field("sprites", &ScatterSpriteSet::sprites); }
};

/// One of somebody's things, falling across their board with its shadow. Then it switches its object off.
class ScatterElement final : public Component {
public:
    struct Colours {
        Color32 light, dark;
    };
    static constexpr std::array<Colours, 5> ScatterPalette{{
        {{197, 200, 255, 255}, {58, 57, 78, 255}},
        {{156, 141, 220, 255}, {58, 57, 78, 255}},
        {{183, 142, 210, 255}, {58, 57, 78, 255}},
        {{137, 183, 209, 255}, {58, 57, 78, 255}},
        {{129, 147, 216, 255}, {58, 57, 78, 255}},
    }};

    /// The light image, which has a UiGestureButton beside it, and the dark one.
    Ref<UiItemAddon> firstView, secondView;
    /// The sprites of what falls, by the kind of board.
    std::vector<ScatterSpriteSet> spriteSets;
    /// The least and the greatest x at which it begins, and ends.
    std::array<float, 2> startRange{-960, 960}, endRange{-960, 960};
    float fallTime = 8;  // seconds

    // Of its last fall.
    Ref<ScatterSpawner> spawner;
    int kind = 0, pairIndex = 0;

    /// Draws its sprites, size, colours and way by chance, and lets it fall. `variant` is the picture that
    /// the board shows.
    void Setup(int boardKind, ScatterSpawner& from, int variant);

    void Awake() override;
    static void Describe(Description& d);

private:
    Ref<ViewComponent> view;
};

}  // namespace mirelane
