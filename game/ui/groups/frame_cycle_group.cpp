/*
 * Cycles through pictures on one image and fades it in and out. Initialise must run before
 * BindCanvas, which starts the fade-in on the view found there. After that, NotifyAllItems drives
 * everything: it asks to close once the successor is open, lets the base class work, and steps the
 * pictures by the time passed.
 */
#include "game/ui/groups/frame_cycle_group.h"

#include "game/foundation/game_time.h"
#include "game/ui/ui_fade_helper.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<FrameCycleGroup> registeredFrameCycleGroup;

void FrameCycleGroup::Describe(Description& d) {
    UiItemGroup::Describe(d);
    d.Field("image", &FrameCycleGroup::image);
    d.Field("frames", &FrameCycleGroup::frames);
    d.Field("fadeDuration", &FrameCycleGroup::fadeDuration);
    d.Field("frameInterval", &FrameCycleGroup::frameInterval);
    d.Field("successor", &FrameCycleGroup::successor);
}

void FrameCycleGroup::Initialise() {
    UiItemGroup::Initialise();
    imageView = &Require(image, *this, "image")->gameObject->GetOrAddComponent<ViewComponent>();
}

void FrameCycleGroup::BindCanvas() {
    UiItemGroup::BindCanvas();
    FadeIn();
    imageView->SetAlpha(1);
    imageView->SetAlphaFactor(0);
}

void FrameCycleGroup::FadeIn() {
    imageView->SetSlot(UiFadeHelper::viewSlot, UiFadeHelper::StartFadeIn(fadeDuration));
}

void FrameCycleGroup::FadeOut() {
    if (imageView) imageView->SetSlot(UiFadeHelper::viewSlot, UiFadeHelper::StartFade(fadeDuration));
}

void FrameCycleGroup::NotifyAllItems() {
    if (const auto next = WindowRegistry::FindOpenWindow(successor); next && next->IsOpen()) RequestClose();
    UiItemGroup::NotifyAllItems();
    StepFrames();
}

void FrameCycleGroup::StepFrames() {
    elapsed += GameTime::DeltaTime();
    if (elapsed < frameInterval || frames.empty()) return;
    // The rest is dropped: after a frame of 0.5 seconds the picture moves on once, not twice.
    elapsed = 0;
    // With four pictures the index runs 1, 2, 0, 1; with a single one it stays at 0.
    if (++frameIndex >= std::ssize(frames) - 1) frameIndex = 0;
    image->sprite = At(frames, frameIndex);
}

}  // namespace mirelane
