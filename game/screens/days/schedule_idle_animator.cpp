/*
 * Plays a figure's reaction and its idle thoughts, picking images that haven't come lately.
 * PlayReaction and PickIdle start the animators; Tick has to keep running, as it switches them off
 * at the end, reports the reaction as finished and keeps both thought parts equally visible.
 */
#include "game/screens/days/schedule_idle_animator.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/foundation/singleton.h"

namespace mirelane {
namespace {

const Registered<ScheduleIdleAnimator> registeredScheduleIdleAnimator;

/// True in the frame in which it is switched off.
bool StopAtEnd(Animator& animator) {
    // A disabled animator is skipped, so the end is reported once and not in each later frame.
    if (!animator.IsEnabled() || animator.StateTime() < 1) return false;
    animator.SetEnabled(false);
    return true;
}

}  // namespace

void ScheduleIdleAnimator::Awake() {
    faceAnimator = RequireComponent<Animator>(*Require(facePart, *this, "facePart"));
    ownAnimator = RequireComponent<Animator>(*this);
    faceAnimator->SetEnabled(false);
    ownAnimator->SetEnabled(false);
}

void ScheduleIdleAnimator::Bind(const Ref<Component>& part) {
    boundPart = part;
    // Nothing plays yet, so nobody has to wait for a reaction until PlayReaction starts one.
    reactionFinished = true;
    HideThought();
}

void ScheduleIdleAnimator::HideThought() {
    facePart->SetAlphaFactor(0);
    bodyPart->SetAlphaFactor(0);
}

void ScheduleIdleAnimator::PlayReaction() {
    ownAnimator->Play("reaction");
    ownAnimator->SetEnabled(true);
    reactionFinished = false;
}

int ScheduleIdleAnimator::PickUnused() {
    const int count = static_cast<int>(idleImages.size());
    while (std::ssize(recentPicks) > std::clamp(recentLimit, 0, count - 1)) recentPicks.pop_front();
    // At most count - 1 picks are remembered here, so one index is free and the search can end.
    // With 3 images and a limit of 8, 2 are barred.
    int pick = RandomRange(0, count);
    while (std::ranges::count(recentPicks, pick) > 0) pick = RandomRange(0, count);
    return recentPicks.emplace_back(pick);
}

void ScheduleIdleAnimator::PickIdle() {
    // PickUnused needs at least one image: with none, its clamp would have an upper bound of -1.
    if (idleImages.empty()) return;
    RequireComponent<Image>(*bodyPart)->sprite = At(idleImages, PickUnused());
    HideThought();
    for (const auto& animator : {faceAnimator, ownAnimator}) {
        animator->Play("idle");
        animator->Advance(0);
        animator->SetEnabled(true);
    }
}

void ScheduleIdleAnimator::FadeOut(float duration) {
    DisplayAnim::PlayFade(*RequireComponent<ViewComponent>(*this), 0, duration);
}

void ScheduleIdleAnimator::Tick() {
    if (StopAtEnd(*ownAnimator)) reactionFinished = true;
    StopAtEnd(*faceAnimator);
    bodyPart->SetAlphaFactor(facePart->alphaFactor);
}

}  // namespace mirelane
