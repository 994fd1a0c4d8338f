/*
 * Gives each number of a camera property its float in the state and at most one animation.
 * `Animate` builds an animation from the present value, starts it and puts it into the property's
 * slot; `Step` then lets every slot work on its float.
 */
#include "game/effects/camera_state.h"

#include <algorithm>

namespace mirelane {

float& CameraState::operator[](int property) {
    switch (property) {
        case CameraX: return position.x;
        case CameraY: return position.y;
        case CameraZ: return position.z;
        case LookAtX: return lookAt.x;
        case LookAtY: return lookAt.y;
        case LookAtZ: return lookAt.z;
        case FieldOfView: return fieldOfView;
        case Roll: return roll;
        default: ThrowIndex(property, cameraPropertyCount);
    }
}

void CameraAnimations::Assign(int property, std::optional<ValueAnimation> animation) {
    if (Has(property)) At(slots, property) = std::move(animation);
}

bool CameraAnimations::IsAnimating(int property) const {
    // -1 is taken before the range check, which would answer false for it as it does for 8.
    if (property == -1) return std::ranges::any_of(slots, [](const auto& slot) { return slot.has_value(); });
    return Has(property) && At(slots, property);
}

void CameraAnimations::Step(CameraState& state, float deltaTime) {
    for (int property = 0; property < cameraPropertyCount; ++property)
        StepSlot(At(slots, property), state[property], deltaTime);
}

CameraMove CameraMove::Eased(EaseType key, EaseMode mode, float duration, float delay) {
    const auto type = static_cast<std::int32_t>(key);
    // Checked here, so that a number without an equation never becomes an id.
    if (!EaseFunction::Create(type, 0)) throw KeyError("no equation has the number " + std::to_string(type));
    return {duration, delay, AnimId::Linear + type, static_cast<std::int32_t>(mode)};
}

CameraMove CameraMove::Curved(TweenValueKind key, CurveMode mode, float param, float duration, float delay) {
    // The curve is made only to learn its id; `param` travels in the move instead.
    return {duration, delay, EaseCurve::Create(key, mode, 0, 0, 0).id, static_cast<std::int32_t>(mode),
            param};
}

void AnimatedCamera::Animate(int property, float to, const CameraMove& move) {
    auto animation =
        ValueAnimation::CreateRegistered(move.easing, move.mode, state[property], to, move.param);
    if (animation) animation->Play(move.duration, move.delay);
    // Done even when the easing gave no animation: the empty slot stops the one that ran before,
    // and the property stays where it had got to.
    animations.Assign(property, std::move(animation));
}

void AnimatedCamera::AnimateAxes(CameraProperty x, Vector3 to, CameraMove move,
                                 std::optional<Vector3> params) {
    int property = x;
    // Relies on x, y and z having consecutive numbers: from `LookAtX`, which is 3, it goes through
    // 3, 4 and 5. `move` is a copy, so changing its `param` doesn't reach the caller.
    for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        if (params) move.param = *params.*axis;
        Animate(property++, to.*axis, move);
    }
}

}  // namespace mirelane
