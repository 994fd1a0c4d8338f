/*
 * Moves three values by optional animations, one slot for each, and hands them to materials as one
 * vector. `SetAnimation` fills a slot, but `Advance` and `AdvanceOne` do nothing until
 * `SetAnimating` has switched the state on. Both go through `Update`, which steps the slots and
 * reports the end, and then write the values out.
 */
#include "game/animation/looks/display_state.h"

#include <algorithm>

#include "engine/base/text.h"

namespace mirelane {

void DisplayState::SetAnimating(bool on) {
    animating = on;
    if (on) return;
    for (std::size_t i = 0; i < animations.size(); ++i) {
        if (!animations[i]) continue;
        // The value jumps to where its ease ends, so that nothing stops halfway. `onCompleted`
        // isn't called from here.
        values[i] = Evaluate(animations[i]->ease, 1);
        animations[i].reset();
    }
}

void DisplayState::SetAnimation(int kind, std::optional<ValueAnimation> animation) {
    if (!IsKind(kind)) return;
    At(animations, kind) = std::move(animation);
    // Clearing a slot sets this too, so the next `Update` that finds nothing running reports
    // completion.
    completionPending = true;
}

template <class Test>
bool DisplayState::Any(int kind, Test test) const {
    // Empty slots are passed over before the test, which therefore needs no check of its own.
    if (kind == -1) return std::ranges::any_of(animations, [&](const auto& a) { return a && test(*a); });
    return IsKind(kind) && At(animations, kind) && test(*At(animations, kind));
}

bool DisplayState::HasAnimation(int kind) const {
    return Any(kind, [](const ValueAnimation&) { return true; });
}
bool DisplayState::IsAnimationPlaying(int kind) const {
    return Any(kind, [](const ValueAnimation& animation) { return animation.IsPlaying(); });
}
bool DisplayState::IsAnimationPaused(int kind) const {
    return Any(kind, [](const ValueAnimation& animation) { return animation.paused; });
}
void DisplayState::SetAnimationPaused(int kind, bool paused) {
    if (IsKind(kind) && At(animations, kind)) At(animations, kind)->paused = paused;
}

void DisplayState::Update(float deltaTime) {
    bool running = false;
    for (std::size_t i = 0; i < animations.size(); ++i)
        running |= StepSlot(animations[i], values[i], deltaTime);
    // The flag keeps an idle state from reporting again on each update.
    if (running || !completionPending) return;
    completionPending = false;
    // The callback is taken out before it is called, so it can set another one, or start an
    // animation, without that being wiped afterwards.
    if (const auto callback = std::exchange(onCompleted, {})) callback(*this);
}

void DisplayState::Advance(float deltaTime, const std::vector<Ref<MaterialView>>& views) {
    if (!animating) return;
    // Time moves once for the whole list, however many views show the result.
    Update(deltaTime);
    for (const auto& view : views)
        if (view && view->material) ApplyTo(*view->material);
}

void DisplayState::AdvanceOne(float deltaTime, const MaterialView& view) {
    if (!animating) return;
    Update(deltaTime);
    if (view.material) ApplyTo(*view.material);
}

void DisplayState::ApplyTo(Material& material) const {
    material.SetVector(MaterialValue::DisplayState, {values[0], values[1], values[2], 0});
}

std::string DisplayState::ToText() const {
    return Format("{0} ({1:0.00}, {2:0.00}, {3:0.00})", animating ? "on" : "off", values[0], values[1],
                  values[2]);
}

}  // namespace mirelane
