#pragma once

#include <array>
#include <vector>

#include "engine/interface/image.h"
#include "engine/motion/tween.h"
#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// One of the two dials of the lore. Its needle aims at a point that nobody sees, and that goes straight from
/// page to page: so the needle swings unevenly, as the tide does.
class TideDial {
public:
    static constexpr int pagesPerDial = 5;

    // Set by the prefab.
    /// What rides on it stays upright.
    Ref<RectTransform> needle;
    Ref<RectTransform> pointerTarget;
    /// The float above the dial, its two looks, and how far it bobs.
    Ref<Image> marker;
    std::array<Ref<Sprite>, 2> markerSprites;  // lit, dim
    Vector2 bobOffset;

    /// Where the needle is, or is going; and where it shall go next.
    int currentPage = 1, pendingPage = 1;

    /// The next of its pages in a direction, round the ends.
    static int Neighbour(int page, int direction);

    /// Sets the needle on that page.
    void Begin(int page);
    /// Swings the needle to `currentPage`.
    void Swing();
    /// The needle has only just set out.
    bool IsEarly() const;
    /// Once a frame.
    void Show(bool active) const;
    /// Has the float bob for ever.
    Tween Bob() const;

    static void Describe(auto& v) {
        v.Field("needle", &TideDial::needle);
        v.Field("pointerTarget", &TideDial::pointerTarget);
        v.Field("marker", &TideDial::marker);
        v.Field("markerSprites", &TideDial::markerSprites);
        v.Field("bobOffset", &TideDial::bobOffset);
    }

private:
    std::vector<Ref<Transform>> labels;
    Tween swing;
};

}  // namespace mirelane
