/*
 * Runs the large picture from its growth out of a thumbnail to its shrinking back. Setup has to
 * come before Start and leaves the thumbnail's place and size for both ways. Tick then takes the
 * stages in order: Open starts the intro, WaitOpened waits for it, Browse and PanelOpen alternate,
 * and Exit starts the outro that WaitClosed waits for. Intro and outro share viewReady, which they
 * clear at their start and set when the picture has arrived.
 */
#include "game/screens/panorama/picture_viewer_screen.h"

#include "engine/motion/transform_tweens.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/panorama/thumbnail_gallery_screen.h"
#include "game/screens/panorama/viewer_focus_point.h"

namespace mirelane {
namespace {

const Registered<PictureViewerScreen> registeredPictureViewerScreen;
const Registered<PictureViewerItems> registeredPictureViewerItems;

constexpr float viewerFadeTime = 0.5f;

// Null when no gallery is open, so both ways work without one.
Ref<ThumbnailGalleryScreen> FindOpenGallery() {
    const auto window = WindowRegistry::FindOpenWindow("ThumbnailGalleryItems").As<ThumbnailGalleryItems>();
    return window ? window->controller : nullptr;
}

}  // namespace

void PictureViewerScreen::Describe(Description& d) {
    using Viewer = PictureViewerScreen;
    d.Field("panZoom", &Viewer::panZoom);
    d.Field("frame", &Viewer::frame);
    d.Field("hintBar", &Viewer::hintBar);
    d.Field("exitPanel", &Viewer::exitPanel);
    d.Field("exitPrompt", &Viewer::exitPrompt);
    d.Field("pulseTarget", &Viewer::pulseTarget);
    d.Field("firstPanel", &Viewer::firstPanel);
    d.Field("secondPanel", &Viewer::secondPanel);
    d.Field("thirdPanel", &Viewer::thirdPanel);
    d.Field("slideReference", &Viewer::slideReference);
    d.Field("firstPanelButton", &Viewer::firstPanelButton);
    d.Field("secondPanelButton", &Viewer::secondPanelButton);
    d.Field("items", &Viewer::items);
    d.Field("zoomRate", &Viewer::zoomRate);
    d.Field("minZoom", &Viewer::minZoom);
    d.Field("maxZoom", &Viewer::maxZoom);
    d.Field("moveInputFactor", &Viewer::moveInputFactor);
    d.Field("zoomInputFactor", &Viewer::zoomInputFactor);
    d.Field("defaultScale", &Viewer::defaultScale);
    d.Field("frameGrowDuration", &Viewer::frameGrowDuration);
    d.Field("introDelay", &Viewer::introDelay);
    d.Field("introDuration", &Viewer::introDuration);
    d.Field("outroDuration", &Viewer::outroDuration);
    d.Method("OnButton", &Viewer::OnButton);
}

void PictureViewerScreen::Awake() {
    PictureScreen::Awake();
    Require(panZoom, *this, "panZoom");
    Require(frame, *this, "frame");
    Require(hintBar, *this, "hintBar");
    Require(exitPanel, *this, "exitPanel");
    Require(pulseTarget, *this, "pulseTarget");
    Require(firstPanel, *this, "firstPanel");
    Require(secondPanel, *this, "secondPanel");
    Require(slideReference, *this, "slideReference");
    Require(firstPanelButton, *this, "firstPanelButton");
    Require(secondPanelButton, *this, "secondPanelButton");
}

void PictureViewerScreen::Start() {
    PictureScreen::Start();
    for (const auto& panel : {firstPanel, secondPanel}) {
        if (!panel->gameObject->IsActive()) continue;
        panel->node->SetAlphaFactor(0);
        panel->image->SetEnabled(false);
    }
    slideReference->SetNativeSize();
    // Read before any slide, since OpenSecondPanel counts from it.
    secondPanelStartX = RectangleOf(*secondPanel).AnchoredPosition().x;
    selfView->SetAlphaFactor(0);
    InitBarPositions();
    entries = FindAllBelow<UiThemedButton>();
    // Without a Setup there is no frameRect for the intro to move. This stands in with detail 0
    // and a frame of the window's size in the middle.
    if (currentIndex < 0) Setup(0, {}, SystemManager::GetWindowSize(), nullptr);
    EffectManager::StopEffect();
}

void PictureViewerScreen::OnDisable() {
    PictureScreen::OnDisable();
    // The weather that it began goes with it, and couldn't begin again elsewhere.
    if (IsIn(Stage::Finished)) EffectManager::StopEffect();
}

void PictureViewerScreen::Setup(int index, Vector2 framePosition, Vector2 frameSize,
                                const Ref<Sprite>& sprite) {
    currentIndex = index;
    frameRect = &frame->Rectangle();
    // Kept besides, because the intro moves and enlarges the frame and PlayOutro needs the old
    // values.
    frameRect->SetAnchoredPosition(frameStartPosition = framePosition);
    frameRect->SetSizeDelta(frameStartSize = frameSize);
    frame->sprite = sprite;
}

void PictureViewerScreen::Tick(float) {
    FreePanelButtons();
    switch (Current<Stage>()) {
        case Stage::Open: Open(); break;
        case Stage::WaitOpened: WaitOpened(); break;
        case Stage::Browse:
        case Stage::PanelOpen:
            if (!IsOwnerPageHidden()) break;  // a question above it has the keys
            IsIn(Stage::Browse) ? Browse() : PanelOpen();
            break;
        case Stage::WaitClosed:
            // All three are needed: the outro sets viewReady just as its fade begins, so the fade
            // has to be waited for as well.
            if (!UiPageManager::IsBusy() && !IsFading() && viewReady) GoTo(Stage::Finish);
            break;
        case Stage::Finish: Finish(); break;
        case Stage::Finished: break;
    }
}

void PictureViewerScreen::Open() {
    Arrive(*exitPanel, *pulseTarget);
    FadeIn(viewerFadeTime);
    PlayIntro();
    GoTo(Stage::WaitOpened);
}

void PictureViewerScreen::WaitOpened() {
    // The page manager and the intro may finish at different times; menu input waits for both.
    if (!HasArrived() || !viewReady) return;
    UiPageManager::SetMenuInputEnabled(true);
    ShowBar();
    GoTo(Stage::Browse);
}

void PictureViewerScreen::ReturnToBrowse() {
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Browse);
}

void PictureViewerScreen::OnButton(int number) {
    if (number == 0) Exit();
    if (number == 1) ToggleBar();
}

void PictureViewerScreen::Exit() {
    // Leans on the order of the Stage values: WaitClosed, Finish and Finished turn a second call
    // away, while WaitOpened lets it through and cuts the intro short.
    if (Current<Stage>() >= Stage::WaitClosed) return;
    PlayOutro();
    UiPageManager::SetMenuInputEnabled(false);
    HideBar();
    GoTo(Stage::WaitClosed);
}

void PictureViewerScreen::Finish() {
    EffectManager::ApplyTo(transform);
    EndIn(Stage::Finished);
}

// Out of the thumbnail, and back into it. The picture lies in the frame, so its places count from that.

void PictureViewerScreen::PlayIntro() {
    constexpr float frameGrowth = 20;
    const ViewerFocusPoint& focus = At(focusPoints, currentIndex);
    RectTransform& picture = *panZoom->content;
    viewReady = false;
    panZoom->SetZoomLimits(zoomRate, minZoom, maxZoom);
    // SetScale doesn't clamp, so a focus scale outside the zoom limits is kept as the starting
    // size.
    panZoom->SetScale(focus.scale);
    panZoom->SetClamp(false);

    Tweens::SizeDelta(*frameRect, frameRect->SizeDelta() * frameGrowth, frameGrowDuration)
        .SetEase(Ease::InQuad);
    Tweens::Scale(picture, EvenScale(minZoom), introDuration).SetEase(Ease::OutQuad).SetDelay(introDelay);
    // Frame and picture travel with the same time, delay and easing. With the frame at 300 and the
    // focus at 500, the picture starts at 200 inside it, 500 on the whole, and both come to rest
    // at 0.
    Tweens::AnchoredPosition(*frameRect, {}, introDuration).SetEase(Ease::InOutQuad).SetDelay(introDelay);
    Tweens::AnchoredPosition(picture, {}, introDuration)
        .From(focus.position - frameStartPosition)
        .SetEase(Ease::InOutQuad)
        .SetDelay(introDelay)
        .OnComplete(Bind(this, [this] {
            panZoom->SetClamp(true);
            viewReady = true;
        }));
    if (const auto gallery = FindOpenGallery()) gallery->FadeSelfOut(2 * introDuration);
}

void PictureViewerScreen::PlayOutro() {
    const ViewerFocusPoint& focus = At(focusPoints, currentIndex);
    RectTransform& picture = *panZoom->content;
    // The frame is in the middle unless the way in was cut short.
    const Vector2 seenAt = frameRect->AnchoredPosition() + picture.AnchoredPosition();
    // The frame's place had to be read before this, as ending its tweens can move it. viewReady is
    // cleared only afterwards, so that a completion set off here can't leave it true.
    Tweens::KillOn(frameRect.Get(), true);
    Tweens::KillOn(&picture);
    viewReady = false;
    panZoom->SetClamp(false);

    // The frame jumps back to the thumbnail's place at once, and the picture's start makes up for
    // it. Seen at 40 with the frame going to 300, the picture starts at -260, and 300 - 260 is 40
    // again, so it doesn't jump on the screen.
    frameRect->SetAnchoredPosition(frameStartPosition);
    Tweens::SizeDelta(*frameRect, frameStartSize, outroDuration).SetEase(Ease::OutQuart);
    Tweens::Scale(picture, EvenScale(focus.scale), outroDuration).SetEase(Ease::OutQuart);
    Tweens::AnchoredPosition(picture, focus.position - frameStartPosition, outroDuration)
        .From(seenAt - frameStartPosition)
        .SetEase(Ease::OutQuart)
        .OnComplete(Bind(this, [this] {
            FadeOut(viewerFadeTime);
            viewReady = true;
        }));
    // Starts along with the shrinking and at the default settings is over before it, so the
    // thumbnails are there when the viewer fades.
    if (const auto gallery = FindOpenGallery()) gallery->FadeSelfIn(viewerFadeTime);
}

// The bar.

void PictureViewerScreen::InitBarPositions() {
    constexpr Vector2 outOfSight{0, -60};
    // Has to be read before the bar is moved. A bar at height 30 hides at -30.
    barPositions = {hintBar->AnchoredPosition(), hintBar->AnchoredPosition() + outOfSight};
    hintBar->SetAnchoredPosition(barPositions[1]);
}

void PictureViewerScreen::SlideBar(Vector2 to) {
    constexpr float seconds = 0.4f;
    Tweens::AnchoredPosition(*hintBar, to, seconds).SetEase(Ease::OutQuart);
}

void PictureViewerScreen::ToggleBar() {
    barShown = !barShown;
    barShown ? ShowBar() : HideBar();
}

}  // namespace mirelane
