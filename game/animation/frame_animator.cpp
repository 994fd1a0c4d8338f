/*
 * Shows the sprites of a sequence one after another on an image, driven by a task that wakes once
 * a frame. `Play` shows the first and starts the task, which adds up time and lets `StepFrame`
 * choose the next. Once `playing` is off, the task leaves its loop and destroys the animator's
 * object. A list shared by the animators is filled in `Awake` and emptied in `OnDestroy`.
 */
#include "game/animation/frame_animator.h"

#include <algorithm>
#include <utility>

#include "engine/tasks/waits.h"
#include "game/foundation/game_time.h"

namespace mirelane {

Ref<FrameAnimator> FrameAnimator::Attach(Image& target, FrameSequence sequence) {
    if (sequence.frames.size() < 2) throw ArgumentError("a frame sequence needs two frames");
    auto& animator = GameObject::New(target.gameObject->name + " frames").AddComponent<FrameAnimator>();
    animator.target = &target;
    animator.sequence = std::move(sequence);
    animator.Play();
    return &animator;
}

void FrameAnimator::Play() {
    if (!target || sequence.frames.empty()) return;
    frameElapsed = 0;
    playing = true;
    Show(0);
    // While the task still runs, playing again only rewinds it; a second task would count the time
    // twice.
    if (!run.IsRunning()) run = Run();
}

void FrameAnimator::StepFrame() {
    // With four sprites the step from index 2 is the last: a loop goes back to 0, otherwise 3 is
    // shown and playing ends.
    const bool isLast = frameIndex + 2 >= std::ssize(sequence.frames);
    if (isLast && !sequence.loop) playing = false;
    Show(!isLast ? frameIndex + 1 : sequence.loop ? 0 : static_cast<int>(sequence.frames.size()) - 1);
}

void FrameAnimator::Show(int frame) {
    frameIndex = frame;
    if (target) target->sprite = At(sequence.frames, frame);
}

Task<> FrameAnimator::Run() {
    while (playing) {
        const float given = std::exchange(pendingStep, -1.0f);
        const float frameTime = static_cast<float>(sequence.framesPerImage) / 60;
        frameElapsed += given > 0 ? given : GameTime::DeltaTime();
        if (frameElapsed >= frameTime) {
            // The rest counts towards the next image, so no time is lost; one pass makes at most
            // one step.
            frameElapsed -= frameTime;
            StepFrame();
        }
        co_await NextFrame();
    }
    Destroy(gameObject);
}

bool FrameAnimator::IsLive(const Ref<FrameAnimator>& animator) {
    return animator && std::ranges::find(live, animator) != live.end();
}

void FrameAnimator::Awake() {
    if (!target) target = GetComponent<Image>();
    if (!sequence.frames.empty()) Show(0);
    live.emplace_back(this);
}

void FrameAnimator::OnDestroy() {
    std::erase_if(live, [this](const auto& animator) { return !animator || animator.Get() == this; });
}

}  // namespace mirelane
