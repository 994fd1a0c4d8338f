/*
 * Turns a page number into a needle's direction. Swing moves an unseen-angle target in a straight
 * line, and Show, called in each frame, points the needle at it.
 */
#include "game/screens/lore/tide_dial.h"

#include <cmath>
#include <numbers>

#include "engine/interface/rectangle.h"
#include "engine/motion/transform_tweens.h"
#include "game/screens/common/menu_helpers.h"

namespace mirelane {

int TideDial::Neighbour(int page, int direction) {
    const int place = (page - 1) % pagesPerDial;
    // Stays within the dial: page 10 is at place 4, so a step forward gives 10 - 4 + 0 = 6.
    return page - place + WrapIndex(place + direction, pagesPerDial);
}

void TideDial::Begin(int page) {
    currentPage = pendingPage = page;
    labels = needle->FindAllBelow<Transform>();
    // Show would otherwise turn the needle itself back along with the labels.
    std::erase(labels, Ref<Transform>(needle));
}

void TideDial::Swing() {
    constexpr float degreesPerPage = 72, radius = 1000, seconds = 1;
    // Page 7 gives 432 degrees, a full turn and 72, and so points where page 2 does.
    const auto turn = Quaternion::FromAngles({0, 0, static_cast<float>(currentPage - 1) * degreesPerPage});
    Tweens::KillOn(pointerTarget.Get());
    swing = Tweens::AnchoredPosition(*pointerTarget, (turn * Vector3{0, radius, 0}).XY(), seconds)
                .SetEase(Ease::OutQuad);
}

bool TideDial::IsEarly() const {
    constexpr float earlyFraction = 0.2f;
    return swing.IsPlaying() && swing.Progress() <= earlyFraction;
}

void TideDial::Show(bool active) const {
    const Vector2 aim = Normalised(pointerTarget->AnchoredPosition());
    // Zero is straight up, and a target to the left gives a positive angle, matching the turn in
    // Swing.
    needle->SetLocalAngles({0, 0, std::atan2(-aim.x, aim.y) * 180 / std::numbers::pi_v<float>});
    for (const auto& label : labels) label->SetLocalAngles({0, 0, -needle->Angles().z});
    marker->sprite = markerSprites[active && !IsEarly() ? 0 : 1];
}

Tween TideDial::Bob() const {
    constexpr float seconds = 1;
    return Tweens::AnchoredPosition(RectangleOf(*marker), bobOffset, seconds)
        .From({})
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, Loop::ThereAndBack);
}

}  // namespace mirelane
