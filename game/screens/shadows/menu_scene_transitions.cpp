// The theatre's title, its frame that opens and closes, and its fades.
#include "engine/motion/transform_tweens.h"
#include "game/screens/shadows/alpha_tween.h"
#include "game/screens/shadows/menu_scene_screen.h"

namespace mirelane {
namespace {

// The whole title takes 4.5 seconds: 0.5 of delay, 0.5 in, 3 of hold and 0.5 out.
constexpr float titleDelay = 0.5f, titleFadeSeconds = 0.5f, titleHoldSeconds = 3;
constexpr float framePhaseSeconds = 0.5f;

}  // namespace

// Fades.

Tween MenuSceneScreen::Animate(const Ref<ViewComponent>& view, float from, float to, float seconds) {
    // Raised here and again at the start, because a fade queued in a sequence must hold the stages
    // back before its turn comes. The title's last fade does so for the whole intro.
    animating = true;
    return AlphaTween(*this, view, from, to, seconds)
        .OnStart(Bind(this, [this] { animating = true; }))
        .OnComplete(Bind(this, [this] { animating = false; }));
}

Tween MenuSceneScreen::FadeOverlayIn(float seconds) { return AlphaTween(*this, overlayView, 0, 1, seconds); }
Tween MenuSceneScreen::FadeOverlayOut(float seconds) { return AlphaTween(*this, overlayView, 1, 0, seconds); }

// The title.

void MenuSceneScreen::PlayIntro() {
    const Ref<ViewComponent> view = title->node;
    // The hold is a tween from 1 to 1 so that it has steps on which CheckSkip can run. A skip
    // asked for earlier is remembered and takes effect when the hold begins, about a second in.
    intro = Sequence()
                .AppendInterval(titleDelay)
                .Append(AlphaTween(*this, view, 0, 1, titleFadeSeconds))
                .Append(AlphaTween(*this, view, 1, 1, titleHoldSeconds)
                            .OnUpdate(Bind(this, &MenuSceneScreen::CheckSkip)))
                .Append(Animate(view, 1, 0, titleFadeSeconds))
                .LinkTo(gameObject);
}

void MenuSceneScreen::CheckSkip() {
    if (!skipRequested) return;
    intro.Kill();
    // The killed sequence never reaches its own fade out, so this one has to lower `animating`, or
    // IntroStep would wait on.
    Animate(title->node, 1, 0, titleFadeSeconds);
}

// The frame. One look collapses, and then the other one grows.

void MenuSceneScreen::PlayFrameOpen() {
    title->image->SetEnabled(false);
    MoveFrame(Shut, Collapsed, &MenuSceneScreen::PlayFrameOpenSecond);
}

void MenuSceneScreen::PlayFrameOpenSecond() { MoveFrame(Open, Full, &MenuSceneScreen::FinishFrameOpen); }

void MenuSceneScreen::FinishFrameOpen() {
    frameGraphic->SetEnabled(false);
    framePartsA[Shut]->image->SetEnabled(false);
    HideMovingParts();
    sidePanel->Play(true);
    transitionBusy = false;
}

void MenuSceneScreen::PlayFrameClose() { MoveFrame(Open, Collapsed, &MenuSceneScreen::PlayFrameCloseSecond); }

void MenuSceneScreen::PlayFrameCloseSecond() {
    title->image->SetEnabled(false);
    MoveFrame(Shut, Full, &MenuSceneScreen::FinishFrameClose);
}

void MenuSceneScreen::FinishFrameClose() {
    framePartsA[Shut]->image->SetEnabled(true);
    framePartsA[Open]->image->SetEnabled(false);
    HideMovingParts();
    transitionBusy = false;
    // Asked for in the same call that lowers `transitionBusy`, so Closing can't look at the page
    // manager in between.
    UiPageManager::FadeOut(-1);
}

// Moves one look at a time. To open, Shut goes from full to collapsed and then Open from collapsed
// to full, which makes two phases of 0.5 seconds at a time scale of 1.
void MenuSceneScreen::MoveFrame(Look look, Extent to, void (MenuSceneScreen::*then)()) {
    transitionBusy = true;
    frameGraphic->SetEnabled(true);
    framePartsA[Shut]->image->SetEnabled(false);
    framePartsA[Open]->image->SetEnabled(true);
    HideMovingParts();
    const auto move = [&](const FrameParts& parts, const std::array<Vector3, 2>& scales) -> Tween {
        parts[look]->image->SetEnabled(true);
        return Tweens::Scale(*parts[look]->transform, scales[to], framePhaseSeconds * transitionTimeScale)
            .From(scales[to == Full ? Collapsed : Full])
            .SetEase(look == Shut ? Ease::OutSine : Ease::InSine)
            .LinkTo(gameObject);
    };
    move(framePartsB, scaleB);
    move(framePartsC, scaleCD);
    // All three moves last equally long, so the completion of one can stand for them all.
    move(framePartsD, scaleCD).OnComplete(Bind(this, then));
}

void MenuSceneScreen::HideMovingParts() {
    for (const FrameParts* parts : {&framePartsB, &framePartsC, &framePartsD})
        for (const auto& part : *parts) part->image->SetEnabled(false);
}

}  // namespace mirelane
