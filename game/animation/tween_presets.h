#pragma once

#include <array>
#include <optional>

#include "game/animation/looks/view_component.h"

namespace mirelane {

/// When and how one of the tweens below goes.
struct TweenTiming {
    float delay = 0, duration = 0;
    std::int32_t id = AnimId::Linear;  // one that means no animation only ends what ran
    std::int32_t mode = static_cast<std::int32_t>(EaseMode::InOut);
};

/// Moves, turns, scales, colours and fades its own object, each number on its own: a new tween takes the
/// place of the one that its number had. Nothing moves unless `Tick` is called or it updates by itself.
class TweenPresets final : public Component, public IUpdateHandler {
public:
    using Timing = const TweenTiming&;

    // `b` is the second value of the curves that have one. Without an axis in the name it is x alone.
    void MoveAllTo(Timing t, Vector3 to, Vector3 b = {}) { PlayAll(PositionX, Aim::To, t, to, b); }
    void MoveAllBy(Timing t, Vector3 by, Vector3 b = {}) { PlayAll(PositionX, Aim::By, t, by, b); }
    void MoveTo(Timing t, float to, float b = 0) { Play(PositionX, Aim::To, t, to, b); }
    void MoveBy(Timing t, float by, float b = 0) { Play(PositionX, Aim::By, t, by, b); }
    void MoveYTo(Timing t, float to, float b = 0) { Play(PositionY, Aim::To, t, to, b); }
    void MoveYBy(Timing t, float by, float b = 0) { Play(PositionY, Aim::By, t, by, b); }
    void MoveZTo(Timing t, float to, float b = 0) { Play(PositionZ, Aim::To, t, to, b); }
    void MoveZBy(Timing t, float by, float b = 0) { Play(PositionZ, Aim::By, t, by, b); }

    void RotateAllTo(Timing t, Vector3 to, Vector3 b = {}) { PlayAll(AngleX, Aim::To, t, to, b); }
    void RotateAllBy(Timing t, Vector3 by, Vector3 b = {}) { PlayAll(AngleX, Aim::By, t, by, b); }
    void RotateTo(Timing t, float to, float b = 0) { Play(AngleX, Aim::To, t, to, b); }
    void RotateBy(Timing t, float by, float b = 0) { Play(AngleX, Aim::By, t, by, b); }
    void RotateYTo(Timing t, float to, float b = 0) { Play(AngleY, Aim::To, t, to, b); }
    void RotateYBy(Timing t, float by, float b = 0) { Play(AngleY, Aim::By, t, by, b); }
    void RotateZTo(Timing t, float to, float b = 0) { Play(AngleZ, Aim::To, t, to, b); }
    void RotateZBy(Timing t, float by, float b = 0) { Play(AngleZ, Aim::By, t, by, b); }

    void ScaleAllTo(Timing t, Vector3 to, Vector3 b = {}) { PlayAll(ScaleX, Aim::To, t, to, b); }
    void ScaleAllBy(Timing t, Vector3 by, Vector3 b = {}) { PlayAll(ScaleX, Aim::By, t, by, b); }
    void ScaleTo(Timing t, float to, float b = 0) { Play(ScaleX, Aim::To, t, to, b); }
    void ScaleBy(Timing t, float by, float b = 0) { Play(ScaleX, Aim::By, t, by, b); }
    void ScaleYTo(Timing t, float to, float b = 0) { Play(ScaleY, Aim::To, t, to, b); }
    void ScaleYBy(Timing t, float by, float b = 0) { Play(ScaleY, Aim::By, t, by, b); }
    void ScaleZTo(Timing t, float to, float b = 0) { Play(ScaleZ, Aim::To, t, to, b); }
    void ScaleZBy(Timing t, float by, float b = 0) { Play(ScaleZ, Aim::By, t, by, b); }

    void TintAllTo(Timing t, Color to, Color b = Color::Clear()) { PlayAll(Aim::To, t, to, b); }
    void TintAllBy(Timing t, Color by, Color b = Color::Clear()) { PlayAll(Aim::By, t, by, b); }
    void TintRTo(Timing t, float to, float b = 0) { Play(Red, Aim::To, t, to, b); }
    void TintRBy(Timing t, float by, float b = 0) { Play(Red, Aim::By, t, by, b); }
    void TintGTo(Timing t, float to, float b = 0) { Play(Green, Aim::To, t, to, b); }
    void TintGBy(Timing t, float by, float b = 0) { Play(Green, Aim::By, t, by, b); }
    void TintBTo(Timing t, float to, float b = 0) { Play(Blue, Aim::To, t, to, b); }
    void TintBBy(Timing t, float by, float b = 0) { Play(Blue, Aim::By, t, by, b); }
    void TintATo(Timing t, float to, float b = 0) { Play(Alpha, Aim::To, t, to, b); }
    void TintABy(Timing t, float by, float b = 0) { Play(Alpha, Aim::By, t, by, b); }

    /// These fade the alpha factor of the object's view.
    void FadeTo(Timing t, float to, float b = 0) { Play(Fade, Aim::To, t, to, b); }
    void FadeBy(Timing t, float by, float b = 0) { Play(Fade, Aim::By, t, by, b); }

    // The values stay where they are.
    void StopMove() { Stop(PositionX, PositionZ); }
    void StopMoveX() { slots[PositionX].reset(); }
    void StopMoveY() { slots[PositionY].reset(); }
    void StopMoveZ() { slots[PositionZ].reset(); }
    void StopRotate() { Stop(AngleX, AngleZ); }
    void StopRotateX() { slots[AngleX].reset(); }
    void StopRotateY() { slots[AngleY].reset(); }
    void StopRotateZ() { slots[AngleZ].reset(); }
    void StopScale() { Stop(ScaleX, ScaleZ); }
    void StopScaleX() { slots[ScaleX].reset(); }
    void StopScaleY() { slots[ScaleY].reset(); }
    void StopScaleZ() { slots[ScaleZ].reset(); }
    void StopTint() { Stop(Red, Alpha); }
    void StopTintR() { slots[Red].reset(); }
    void StopTintG() { slots[Green].reset(); }
    void StopTintB() { slots[Blue].reset(); }
    void StopTintA() { slots[Alpha].reset(); }
    void StopFade() { slots[Fade].reset(); }

    bool IsPlaying() const;
    void Tick(float deltaTime);
    /// Switched on, it ticks at once and then in every frame.
    void SetAutoUpdate(bool on);

    void Awake() override { view = &gameObject->GetOrAddComponent<ViewComponent>(); }
    void OnUpdate(int group) override;
    void OnDestroy() override { SetAutoUpdate(false); }

private:
    // clang-format off
    enum Slot : std::size_t {
        PositionX, PositionY, PositionZ,
        AngleX, AngleY, AngleZ,
        ScaleX, ScaleY, ScaleZ,
        Red, Green, Blue, Alpha,
        Fade,
        SlotCount
    };
    // clang-format on
    enum class Aim { To, By };

    std::array<float, SlotCount> Values() const;
    void Play(std::size_t slot, Aim aim, Timing timing, float target, float b);
    void PlayAll(Slot x, Aim aim, Timing timing, Vector3 target, Vector3 b);
    void PlayAll(Aim aim, Timing timing, Color target, Color b);
    void Stop(Slot first, Slot last);

    std::array<std::optional<ValueAnimation>, SlotCount> slots;
    Ref<ViewComponent> view;
    bool autoUpdate = false;
};

}  // namespace mirelane
