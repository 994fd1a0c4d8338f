/*
 * Holds back the camera values that scripts set until they are committed, then runs the animations
 * and passes the result to the rigs. A setter writes `pending` and raises that property's flag;
 * `Step` copies the flagged values once the commit flag is up and steps the animations after that;
 * `ApplyCamera` runs late and pushes each target's state to its rigs. The static calls reach the
 * one animator, and the lookups answer a default without it.
 */
#include "game/effects/camera_property_animator.h"

namespace mirelane {
namespace {

const Registered<CameraPropertyTarget> registeredCameraPropertyTarget;
const Registered<CameraPropertyAnimator> registeredCameraPropertyAnimator;

}  // namespace

Ref<CameraRig> CameraPropertyTarget::GetRig(int index) const {
    return index >= 0 && index < std::ssize(rigs) ? At(rigs, index) : nullptr;
}

void CameraPropertyTarget::Set(int property, float value) {
    // Comes first because a bad number throws here, before a flag is raised for it.
    pending[property] = value;
    changes.Set(FlagOf(property));
}

void CameraPropertyTarget::SetPosition(Vector3 position) {
    Set(CameraX, position.x);
    Set(CameraY, position.y);
    Set(CameraZ, position.z);
}

void CameraPropertyTarget::SetLookAt(Vector3 point) {
    Set(LookAtX, point.x);
    Set(LookAtY, point.y);
    Set(LookAtZ, point.z);
}

void CameraPropertyTarget::Clear() {
    userValue = -1;
    userFlag = true;
    animations = {};
    state = pending = {.position = startPosition};
    changes.Clear();
}

void CameraPropertyTarget::Step(float deltaTime) {
    // Without the commit flag the other flags wait for a later frame: `SetPositionX(5)` shows
    // nothing until `MarkChanged`. The mark is cleared with the rest, so the next batch needs its
    // own.
    if (changes.Get(committed)) {
        for (int property = 0; property < cameraPropertyCount; ++property)
            if (changes.Get(FlagOf(property))) state[property] = pending[property];
        changes.Clear();
    }
    animations.Step(state, deltaTime);
}

void CameraPropertyTarget::ApplyToRigs() const {
    for (const Ref<CameraRig>& rig : rigs)
        if (rig) rig->Apply(state);
}

void CameraPropertyTarget::Describe(Description& d) {
    d.Field("rigs", &CameraPropertyTarget::rigs);
    d.Field("startPosition", &CameraPropertyTarget::startPosition);
}

void CameraPropertyAnimator::Awake() {
    if (CheckInstance()) Story::camera = this;
}

Ref<CameraPropertyTarget> CameraPropertyAnimator::GetTarget(int index) {
    return With<CameraPropertyAnimator>(Ref<CameraPropertyTarget>(), [&](CameraPropertyAnimator& animator) {
        if (index < 0) index = animator.currentIndex;
        return index >= 0 && index < std::ssize(animator.targets) ? At(animator.targets, index) : nullptr;
    });
}

Ref<CameraPropertyTarget> CameraPropertyAnimator::SelectTarget(int index) {
    // A bad number leaves the current target as it is, but the answers differ: -1 gives the
    // current one, a number past the end gives null.
    if (index >= 0 && index < GetTargetCount()) Instance()->currentIndex = index;
    return GetTarget(index);
}

int CameraPropertyAnimator::GetTargetCount() {
    return With<CameraPropertyAnimator>(
        0, [](CameraPropertyAnimator& animator) { return static_cast<int>(animator.targets.size()); });
}

void CameraPropertyAnimator::Step(float deltaTime) {
    for (const Ref<CameraPropertyTarget>& target : targets)
        if (target) target->Step(deltaTime);
}

void CameraPropertyAnimator::ApplyCamera() const {
    for (const Ref<CameraPropertyTarget>& target : targets)
        if (target) target->ApplyToRigs();
}

void CameraPropertyAnimator::Clear() {
    for (const Ref<CameraPropertyTarget>& target : targets)
        if (target) target->Clear();
    currentIndex = 0;
}

template <class Stream>
void CameraPropertyAnimator::Serialise(Stream& s) {
    auto count = static_cast<std::int32_t>(targets.size());
    s.Value(count);
    // One body writes and reads, so this order is the save's layout. A null target takes no bytes,
    // so the same places must be null when the save is read.
    for (const Ref<CameraPropertyTarget>& target : targets)
        if (target) s.Value(*target);
    s.Value(currentIndex);
}

void CameraPropertyAnimator::WriteState(ByteStreamWriter& writer) { Serialise(writer); }
void CameraPropertyAnimator::ReadState(ByteStreamReader& reader) { Serialise(reader); }

}  // namespace mirelane
