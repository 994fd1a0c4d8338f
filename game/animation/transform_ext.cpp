/*
 * Turns each tween call into one straight step on a driver object of its own. The public functions
 * differ in the property, the axis and whether the target is an offset; Run does the work for
 * them. It reads the present value, builds the function that writes each new one to the transform,
 * starts the driver and hangs it below the target.
 */
#include "game/animation/transform_ext.h"

#include <string>

namespace mirelane::TransformExt {
namespace {

/// What a tween moves, and how its target is meant.
struct Way {
    // A reference is enough although the driver outlives the call: the properties passed here are
    // namespace constants. The suffixes are literals and last as long.
    const Property& property;
    std::string_view suffix;
    Axis axis = nullptr;  // all three without one
    bool absolute = true;
};

Driver Run(Transform& target, Way way, Vector3 to, float seconds, int loops, float delay) {
    const auto apply = [moved = Ref<Transform>(&target), way](Vector3 value) {
        if (way.axis)
            SetAxis(*moved, way.property, way.axis, value.*way.axis);
        else
            (*moved.*way.property.set)(value);
        // The driver goes on from what the transform really holds after the write, so a further
        // pass also takes in axes that something else has moved.
        return (*moved.*way.property.get)();
    };
    std::string name = target.gameObject->name + ' ';
    name.append(way.property.name).append(way.suffix);
    // The start is read here, during the call. A transform that moves during the delay is
    // therefore set back to this value when the tween begins.
    auto& driver = TransformTweenAnimator::New(std::move(name), (target.*way.property.get)(), delay);
    driver.AddStep({.target = to, .duration = seconds, .apply = apply}, way.absolute).Play(loops);
    driver.transform->SetParent(&target);  // it goes when its target does
    return &driver;
}

}  // namespace

void SetAxis(Transform& t, const Property& property, Axis axis, float value) {
    Vector3 all = (t.*property.get)();
    all.*axis = value;
    (t.*property.set)(all);
}

Driver TweenLocalMove(Transform& t, Vector3 to, float seconds, int loops, float delay) {
    return Run(t, {position, ""}, to, seconds, loops, delay);
}
// The two zeros are never written: the driver blends all three numbers, but with an axis given
// just that one is taken from the result.
Driver TweenLocalMoveX(Transform& t, float x, float seconds, int loops, float delay) {
    return Run(t, {position, " x", &Vector3::x}, {x, 0, 0}, seconds, loops, delay);
}
Driver TweenLocalMoveY(Transform& t, float y, float seconds, int loops, float delay) {
    return Run(t, {position, " y", &Vector3::y}, {0, y, 0}, seconds, loops, delay);
}
Driver TweenLocalMoveZ(Transform& t, float z, float seconds, int loops, float delay) {
    return Run(t, {position, " z", &Vector3::z}, {0, 0, z}, seconds, loops, delay);
}
// Each further pass adds the offset again: from y = 1 with an offset of 2, a looping driver goes
// to 3, then to 5.
Driver TweenLocalMoveBy(Transform& t, Vector3 offset, float seconds, int loops, float delay) {
    return Run(t, {position, " by", nullptr, false}, offset, seconds, loops, delay);
}

// Angles are blended as plain numbers, with no search for the shorter way. From 350 to 10 turns
// back through 340 degrees; a target of 370 goes 20 forward.
Driver TweenLocalRotate(Transform& t, Vector3 to, float seconds, int loops, float delay) {
    return Run(t, {euler, ""}, to, seconds, loops, delay);
}
Driver TweenLocalRotateX(Transform& t, float x, float seconds, int loops, float delay) {
    return Run(t, {euler, " x", &Vector3::x}, {x, 0, 0}, seconds, loops, delay);
}
Driver TweenLocalRotateY(Transform& t, float y, float seconds, int loops, float delay) {
    return Run(t, {euler, " y", &Vector3::y}, {0, y, 0}, seconds, loops, delay);
}
Driver TweenLocalRotateZ(Transform& t, float z, float seconds, int loops, float delay) {
    return Run(t, {euler, " z", &Vector3::z}, {0, 0, z}, seconds, loops, delay);
}
Driver TweenLocalRotateBy(Transform& t, Vector3 offset, float seconds, int loops, float delay) {
    return Run(t, {euler, " by", nullptr, false}, offset, seconds, loops, delay);
}

Driver TweenLocalScale(Transform& t, Vector3 to, float seconds, int loops, float delay) {
    return Run(t, {scale, ""}, to, seconds, loops, delay);
}
Driver TweenLocalScaleX(Transform& t, float x, float seconds, int loops, float delay) {
    return Run(t, {scale, " x", &Vector3::x}, {x, 0, 0}, seconds, loops, delay);
}
Driver TweenLocalScaleY(Transform& t, float y, float seconds, int loops, float delay) {
    return Run(t, {scale, " y", &Vector3::y}, {0, y, 0}, seconds, loops, delay);
}
Driver TweenLocalScaleZ(Transform& t, float z, float seconds, int loops, float delay) {
    return Run(t, {scale, " z", &Vector3::z}, {0, 0, z}, seconds, loops, delay);
}
Driver TweenLocalScaleBy(Transform& t, Vector3 offset, float seconds, int loops, float delay) {
    return Run(t, {scale, " by", nullptr, false}, offset, seconds, loops, delay);
}

}  // namespace mirelane::TransformExt
