/*
 * Animates a transform and its view as one row of 14 numbers, with an optional animation for each.
 * Play fills a slot, starting from the number's present value, and Tick reads the row, steps the
 * slots and writes the row back. Tick can be called by hand, or by the update dispatcher once
 * SetAutoUpdate is on.
 */
#include "game/animation/tween_presets.h"

#include <algorithm>
#include <utility>

#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<TweenPresets> registeredTweenPresets;

constexpr int presetsGroup = 2;

}  // namespace

// The order here has to match the Slot values, which Play and Tick use as indices into this array.
std::array<float, TweenPresets::SlotCount> TweenPresets::Values() const {
    const Vector3 p = transform->LocalPosition(), a = transform->LocalAngles(), s = transform->LocalScale();
    const Color c = view->colour;
    return {p.x, p.y, p.z, a.x, a.y, a.z, s.x, s.y, s.z, c.r, c.g, c.b, c.a, view->alphaFactor};
}

void TweenPresets::Play(std::size_t slot, Aim aim, Timing timing, float target, float b) {
    const float from = Values()[slot];
    // A new animation replaces the one in the slot. By adds to the present value: 2 by 3 ends at
    // 5.
    slots[slot] = ValueAnimation::CreateRegistered(timing.id, timing.mode, from,
                                                   aim == Aim::By ? from + target : target, b);
    if (slots[slot]) slots[slot]->Play(timing.duration, timing.delay);
}

void TweenPresets::PlayAll(Slot x, Aim aim, Timing timing, Vector3 target, Vector3 b) {
    // Relies on the three slots of a group being numbered in a row.
    Play(x, aim, timing, target.x, b.x);
    Play(x + 1, aim, timing, target.y, b.y);
    Play(x + 2, aim, timing, target.z, b.z);
}

void TweenPresets::PlayAll(Aim aim, Timing timing, Color target, Color b) {
    PlayAll(Red, aim, timing, {target.r, target.g, target.b}, {b.r, b.g, b.b});
    Play(Alpha, aim, timing, target.a, b.a);
}

void TweenPresets::Stop(Slot first, Slot last) {
    for (std::size_t slot = first; slot <= last; ++slot) slots[slot].reset();
}

bool TweenPresets::IsPlaying() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot.has_value(); });
}

void TweenPresets::Tick(float deltaTime) {
    // Numbers whose slot is idle go back as they were just read, so one write per property serves
    // any mix of running slots.
    auto v = Values();
    for (std::size_t slot = 0; slot < SlotCount; ++slot) StepSlot(slots[slot], v[slot], deltaTime);
    transform->SetLocalPosition({v[PositionX], v[PositionY], v[PositionZ]});
    transform->SetLocalAngles({v[AngleX], v[AngleY], v[AngleZ]});
    transform->SetLocalScale({v[ScaleX], v[ScaleY], v[ScaleZ]});
    view->SetColour({v[Red], v[Green], v[Blue], v[Alpha]});
    view->SetAlphaFactor(v[Fade]);
}

void TweenPresets::SetAutoUpdate(bool on) {
    // Asking twice for the same state changes nothing, so the handler is not added a second time.
    if (std::exchange(autoUpdate, on) == on) return;
    if (on)
        UpdateDispatcher::AddUpdateHandler(presetsGroup, this, true);
    else
        UpdateDispatcher::RemoveUpdateHandler(presetsGroup, this);
}

void TweenPresets::OnUpdate(int) { Tick(GameTime::DeltaTime()); }

}  // namespace mirelane
