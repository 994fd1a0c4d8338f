#pragma once

#include <optional>

#include "engine/scene/transform.h"
#include "game/animation/value_animation.h"

namespace mirelane {

/// Slides an object along one axis of its parent, slower towards the end. Its owner steps it.
class AxisSlide {
public:
    static AxisSlide AlongX() { return AxisSlide(&Vector3::x); }
    static AxisSlide AlongY() { return AxisSlide(&Vector3::y); }

    /// Slides from where the object stands, in place of a running slide; without a duration at once.
    void Start(Transform& object, float target, float seconds, float delay = 0);
    void Advance(Transform& object, float deltaTime);
    bool IsRunning() const { return slide.has_value(); }

private:
    explicit AxisSlide(float Vector3::*axis) : axis(axis) {}
    void Place(Transform& object, float value) const;

    float Vector3::*axis;
    std::optional<ValueAnimation> slide;
};

}  // namespace mirelane
