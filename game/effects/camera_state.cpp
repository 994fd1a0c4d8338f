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

void CameraAnimations::Animate(const CameraState& state, int property, float to, const CameraMove& move) {
    auto animation =
        ValueAnimation::CreateRegistered(move.easing, move.mode, state[property], to, move.param);
    if (animation) animation->Play(move.duration, move.delay);
    Assign(property, std::move(animation));
}

bool CameraAnimations::IsAnimating(int property) const {
    if (property == -1) return std::ranges::any_of(slots, [](const auto& slot) { return slot.has_value(); });
    return Has(property) && At(slots, property);
}

void CameraAnimations::Step(CameraState& state, float deltaTime) {
    for (int property = 0; property < cameraPropertyCount; ++property) {
        auto& animation = At(slots, property);
        if (!animation) continue;
        state[property] = animation->Update(deltaTime);
        if (!animation->IsPlaying()) animation.reset();
    }
}

}  // namespace mirelane
