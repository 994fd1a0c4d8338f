/*
 * Moves one coordinate of an object's local position to a target and leaves the other two alone.
 * Start sets the slide up, and Advance places the object until the slide has ended and is dropped.
 */
#include "game/screens/common/axis_slide.h"

namespace mirelane {

void AxisSlide::Start(Transform& object, float target, float seconds, float delay) {
    constexpr int slideEquation = 27;
    // Dropped first, so that placing the object at once also ends a running slide.
    slide.reset();
    if (seconds <= 0) return Place(object, target);
    slide = ValueAnimation::Create(slideEquation, EaseMode::Out, object.LocalPosition().*axis, target);
    slide->Play(seconds, delay);
}

void AxisSlide::Advance(Transform& object, float deltaTime) {
    if (!slide) return;
    Place(object, slide->Update(deltaTime));
    if (!slide->IsPlaying()) slide.reset();
}

void AxisSlide::Place(Transform& object, float value) const {
    Vector3 position = object.LocalPosition();
    position.*axis = value;
    object.SetLocalPosition(position);
}

}  // namespace mirelane
