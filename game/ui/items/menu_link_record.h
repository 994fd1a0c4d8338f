#pragma once

#include <memory>

#include "game/ui/items/ui_sprite_animator.h"

namespace mirelane {

/// Something for each state in which an item can be seen.
template <class T>
struct UiStateSlots {
    T normal{}, highlighted{}, pressed{}, selected{}, spare{}, disabled{};

    static void Describe(auto& v) {
        v.Field("normal", &UiStateSlots::normal);
        v.Field("highlighted", &UiStateSlots::highlighted);
        v.Field("pressed", &UiStateSlots::pressed);
        v.Field("selected", &UiStateSlots::selected);
        v.Field("spare", &UiStateSlots::spare);
        v.Field("disabled", &UiStateSlots::disabled);
    }
};

using UiSpriteSet = UiStateSlots<Ref<Sprite>>;
using UiAnimationSet = UiStateSlots<UiSpriteAnimator>;

inline bool IsThere(const Ref<Sprite>& sprite) { return static_cast<bool>(sprite); }
inline bool IsThere(const UiSpriteAnimator& animation) { return !animation.frames.empty(); }

/// Empty slots take what another set has in them.
template <class T>
void FillGaps(UiStateSlots<T>& slots, const UiStateSlots<T>& from) {
    using Slots = UiStateSlots<T>;
    for (const auto slot :
         {&Slots::normal, &Slots::highlighted, &Slots::pressed, &Slots::selected, &Slots::disabled})
        if (!IsThere(slots.*slot)) slots.*slot = from.*slot;
}

inline const Ref<Sprite>& Either(const Ref<Sprite>& wanted, const Ref<Sprite>& otherwise) {
    return wanted ? wanted : otherwise;
}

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
    /// Shown in place of its own sprites; whoever lent them may still change them.
    std::shared_ptr<const UiSpriteSet> borrowedSprites;

    const UiSpriteSet& Sprites() const { return borrowedSprites ? *borrowedSprites : sprites; }
    /// Drops its own sprites for good. Null leaves it without any.
    void SetSpriteSet(std::shared_ptr<const UiSpriteSet> set) {
        sprites = {};
        borrowedSprites = std::move(set);
    }

    static void Describe(auto& v) {
        v.Field("enabled", &MenuLinkRecord::enabled);
        v.Field("sprites", &MenuLinkRecord::sprites);
        v.Field("animations", &MenuLinkRecord::animations);
        v.Field("colours", &MenuLinkRecord::colours);
    }
};

}  // namespace mirelane
