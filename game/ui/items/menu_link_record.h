#pragma once

#include "game/ui/items/ui_sprite_animator.h"

namespace mirelane {

/// Something for each state in which an item can be seen.
template <class T>
struct UiStateSlots {
    T normal{}, highlighted{}, pressed{}, selected{}, disabled{};

    static void Describe(auto& v) {
        v.Field("normal", &UiStateSlots::normal);
        v.Field("highlighted", &UiStateSlots::highlighted);
        v.Field("pressed", &UiStateSlots::pressed);
        v.Field("selected", &UiStateSlots::selected);
        v.Field("disabled", &UiStateSlots::disabled);
    }
};

using UiSpriteSet = UiStateSlots<Ref<Sprite>>;
using UiAnimationSet = UiStateSlots<UiSpriteAnimator>;

struct UiColourSet : UiStateSlots<Color> {
    float fadeTime = 0.1f;  // from one to another, in seconds

    static void Describe(auto& v) {
        UiStateSlots::Describe(v);
        v.Field("fadeTime", &UiColourSet::fadeTime);
    }
};

/// One look of an item. What is missing in it is left to the item.
struct MenuLinkRecord {
    bool enabled = false;
    UiSpriteSet sprites;
    UiAnimationSet animations;
    UiColourSet colours;

    static void Describe(auto& v) {
        v.Field("enabled", &MenuLinkRecord::enabled);
        v.Field("sprites", &MenuLinkRecord::sprites);
        v.Field("animations", &MenuLinkRecord::animations);
        v.Field("colours", &MenuLinkRecord::colours);
    }
};

}  // namespace mirelane
