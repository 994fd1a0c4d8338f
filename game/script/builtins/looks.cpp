/*
 * Carries out the script calls that read, set, animate and await how things on the stage look:
 * shade, material, display state and pulse. For the display state and the pulse, a slot below 0
 * means the one that `GameApi` holds, and other slots mean an actor's own. `DisplayStateOf` and
 * `DisplayValueOf` make that choice and check the numbers, so an empty slot or an unknown value
 * reads 0, changes nothing and never makes a script wait.
 */
#include "game/script/builtins/looks.h"

#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/script/builtins/axis.h"
#include "game/script/builtins/stage_access.h"

namespace mirelane {
namespace {

DisplayState* DisplayStateOf(int slot) {
    if (slot < 0) return GameApi::GetDisplayState();
    const auto actor = ActorAt(slot);
    return actor ? &actor->displayState : nullptr;
}

/// Null for a number that is no value.
float* DisplayValueOf(int slot, int value) {
    // Both the slot and the number are checked, so a result that isn't null also promises the
    // callers that `DisplayStateOf` finds a state for this slot.
    DisplayState* state = DisplayStateOf(slot);
    return state && value >= 0 && value < DisplayState::valueCount ? &At(state->values, value) : nullptr;
}

}  // namespace

float GetObjectShade::Execute(int slot, int channel) {
    const Color shade = IndexedObjectRegistry::GetColour(slot);
    // Channels 0, 1 and 2 are red, green and blue. Alpha is left out, so 3 reads 0.
    return ReadAxis({shade.r, shade.g, shade.b}, channel);
}
void SetObjectShade::Execute(int slot, int channel, float value) {
    IndexedObjectRegistry::SetColourChannel(slot, channel, value);
}
void AnimateObjectShade::Execute(int slot, int channel, float delay, float duration, int, int easing,
                                 float to) {
    IndexedObjectRegistry::AnimateColour(slot, channel, delay, duration, SystemApi::GetPropertyKind(easing),
                                         to);
}

std::string GetObjectMaterialName::Execute(int slot) {
    const auto actor = ActorAt(slot);
    return actor ? std::string(GameMain::GetSystemVariableName(actor->GetShaderIndex())) : "";
}
void SelectObjectMaterial::Execute(int slot, const std::string& look) {
    if (const auto actor = ActorAt(slot)) actor->SetShaderIndex(GameMain::GetSystemVariableId(look));
}

// The display state.

void ApplyObjectDisplayState::Execute(int slot, bool on) {
    if (slot < 0)
        GameApi::ApplyCameraState(on);
    else if (const auto actor = ActorAt(slot))
        actor->SetDisplayAnimating(on);
}
bool IsDisplayStateAnimating::Execute(int slot) {
    const DisplayState* state = DisplayStateOf(slot);
    return state && state->IsAnimating();
}
float GetDisplayStateValue::Execute(int slot, int value) {
    const float* found = DisplayValueOf(slot, value);
    return found ? *found : 0;
}
void SetDisplayStateValue::Execute(int slot, int value, float to) {
    // Only the number is written; an animation set for this value isn't removed here.
    if (float* found = DisplayValueOf(slot, value)) *found = to;
}
void AnimateDisplayStateValue::Execute(int slot, int value, float delay, float duration, int, int easing,
                                       int mode, float to) {
    const float* from = DisplayValueOf(slot, value);
    if (!from) return;
    // Starts from the present value: at 0.2, a call to reach 1 moves from 0.2 to 1. If no
    // animation comes back, the state is left untouched.
    if (auto animation = AnimationTo(to, *from, easing, mode, 0, duration, delay))
        DisplayStateOf(slot)->SetAnimation(value, std::move(animation));
}
void StopDisplayValueAnimation::Execute(int slot, int value, int) {
    // Takes the animation away without writing a value of its own, neither the start nor the goal.
    if (DisplayValueOf(slot, value)) DisplayStateOf(slot)->SetAnimation(value, std::nullopt);
}
Flow WaitDisplayValueAnimation::Execute(int slot, int value) {
    // The first check keeps the second from using a state that isn't there.
    return DisplayValueOf(slot, value) && DisplayStateOf(slot)->HasAnimation(value) ? Flow::Retry
                                                                                    : Flow::Next;
}

void SetObjectPulse::Execute(int slot, int channel, float amount, float time, float cycles, bool loop) {
    const auto actor = ActorAt(slot);
    // An actor is looked at only for a slot from 0 on; without one, or without a tint, the call
    // does nothing.
    TintSet* shaking = slot < 0 ? GameApi::GetTint() : actor ? actor->tint.Get() : nullptr;
    if (shaking) shaking->Set(channel, amount, time, cycles, loop);
}

}  // namespace mirelane
