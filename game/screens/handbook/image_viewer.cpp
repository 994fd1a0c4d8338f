/*
 * Shows pictures side by side on a strip and lets the player turn, enlarge and push them. Tick
 * runs the stages; in View it reads wheel and keys, while pinch and drag events mostly leave state
 * behind, which UpdateZoom works into scale and pan. Keys and swipes submit the buttons and don't
 * turn pages themselves. ShowPage clears zoom and pan, and Slide then moves the strip before View
 * goes on.
 */
#include "game/screens/handbook/image_viewer.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/animation/looks/view_component.h"
#include "game/animation/transform_ext.h"
#include "game/debug/debug_overlay.h"
#include "game/input/input_action_registry.h"
#include "game/input/input_manager.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<ImageViewer> registeredImageViewer;
const Registered<ImageViewerInput> registeredImageViewerInput;

constexpr float slideSeconds = 0.5f;
constexpr std::int32_t slideEase = 27;
constexpr float leastWheel = 10, scalePerWheel = 0.001f, leastPinchRatio = 0.001f;
constexpr float widestSwipe = 40;  // degrees from straight across

// Pages stand one window width apart: page 2 is at 3840 if the window is 1920 wide. The strip
// moves to the negative of that to bring the page into view.
float PlaceOf(int page) { return static_cast<float>(page) * SystemManager::GetWindowSize().x; }

/// So far that no edge of the page comes into the window. Both edges lie `half` from its middle.
float KeptCovering(float pan, float half, float window) {
    // With a half of 1440 and a window of 1920 the room is 480, so pan stays between -480 and 480.
    // The page must be at least as large as the window, or the room is negative.
    const float room = half - window / 2;
    return pan > room ? room : pan < -room ? -room : pan;
}

}  // namespace

void ImageViewer::Describe(Description& d) {
    d.Field("buttons", &ImageViewer::buttons);
    d.Field("indicators", &ImageViewer::indicators);
    d.Field("extraObjects", &ImageViewer::extraObjects);
    d.Field("pageObjects", &ImageViewer::pageObjects);
    d.Field("otherObject", &ImageViewer::otherObject);
    d.Field("stripObject", &ImageViewer::stripObject);
    d.Field("swipeDistance", &ImageViewer::swipeDistance);
    d.Field("maxScale", &ImageViewer::maxScale);
    d.Field("defaultControls", &ImageViewer::defaultControls);
    d.Field("steamControls", &ImageViewer::steamControls);
    d.Field("steamButtons", &ImageViewer::steamButtons);
    d.Field("steamIndicators", &ImageViewer::steamIndicators);
}

void ImageViewer::Awake() {
    MenuScreen::Awake();
    gameObject->GetOrAddComponent<ViewComponent>();
    Require(extraObjects, *this, "extraObjects");
    Require(pageObjects, *this, "pageObjects");
    stripObject->SetActive(true);
    otherObject->SetActive(false);
}

void ImageViewer::Start() {
    pageRect = RequireComponent<RectTransform>(pageObjects.front()->GetTransform())->GetRect();
    const bool withStore = SteamLaunchBootstrap::IsSteamEnabled();
    // The store's buttons take the places of the default ones, so the rest of the code can go by
    // the same indices. This has to happen before RebuildItemMaps.
    for (int i = 0; withStore && i < std::ssize(steamButtons); ++i) {
        At(buttons, i) = At(steamButtons, i);
        At(indicators, i) = At(steamIndicators, i);
    }
    defaultControls->SetActive(!withStore);
    steamControls->SetActive(withStore);
    RebuildItemMaps();
    if (At(buttons, Previous)->gameObject->IsActive()) SetAvailable(Previous, false);
}

void ImageViewer::SetAvailable(Button button, bool on) {
    At(buttons, button)->SetInteractable(on);
    At(indicators, button)->SetInteractable(on);
}

// The steps.

void ImageViewer::Tick(float) {
    switch (Current<Stage>()) {
        case Stage::FadeIn: UiPageManager::FadeIn(-1); return GoTo(Stage::Opening);
        case Stage::Opening:
            if (UiPageManager::IsBusy()) return;
            UiPageManager::SetMenuInputEnabled(true);
            return GoTo(Stage::View);
        case Stage::View:
            if (IsOwnerPageHidden()) UpdateView();  // else a question above it has the keys and the wheel
            return;
        case Stage::Slide: return UpdateSlide();
        case Stage::Closing:
            if (UiPageManager::IsBusy()) return;
            // The first pass starts the fade, and the next ones wait until the page manager is no
            // longer busy before the screen ends.
            return Entering() ? UiPageManager::FadeOut(-1) : GoTo(Stage::Final);
        case Stage::Final: busy = false; return GoTo(Stage::Finished);
        case Stage::Finished: return;
    }
}

void ImageViewer::UpdateView() {
    // The zoom comes first, because the room for pan grows with it.
    const float shown = UpdateZoom();
    const Vector2 window = SystemManager::GetWindowSize();
    // The rect's x and y are taken as its lower edges seen from the middle, so their negatives are
    // half the size: -960 at zoom 1.5 gives 1440.
    pan = {KeptCovering(pan.x, -pageRect.x * shown, window.x),
           KeptCovering(pan.y, -pageRect.y * shown, window.y)};
    Page().SetLocalPosition({PlaceOf(pageIndex) + pan.x, pan.y, 0});

    const bool back = InputActionRegistry::IsPressed("Q"), on = InputActionRegistry::IsPressed("E");
    if (back) At(buttons, Previous)->OnMenuSubmit();
    if (on) At(buttons, Next)->OnMenuSubmit();
}

float ImageViewer::UpdateZoom() {
    const auto show = [&](float wanted) {
        const float zoom = std::clamp(wanted, 1.0f, maxScale);
        Page().SetLocalScale({zoom, zoom, zoom});
        return zoom;
    };
    if (pinching) {
        // The ratio applies to the scale from before the pinch, so the result waits in
        // pendingScale. From 1.5 a ratio of 1.2 shows 1.8 on each tick; written to scale at once,
        // it would grow again and again.
        if (pinchRatio > leastPinchRatio) pendingScale = show(pinchRatio * scale);
        return pendingScale.value_or(scale);
    }
    // Small wheel values are ignored. A value of 100 adds 0.1 to the scale, and a pinch result
    // still waiting is dropped in favour of it.
    if (const float wheel = InputManager::GetScroll().y; std::abs(wheel) > leastWheel) {
        pendingScale.reset();
        scale = show(scale + wheel * scalePerWheel);
    }
    // The start moves up to the current point, so each stretch of the drag is added to pan only
    // once.
    if (dragging) pan += dragCurrent - std::exchange(dragStart, dragCurrent);
    // With no pinch going on, a waiting result becomes the scale that the next pinch starts from.
    return std::exchange(scale, std::exchange(pendingScale, {}).value_or(scale));
}

void ImageViewer::ShowPage(int index) {
    // The old page is put back to full view and to its own place while pageIndex still means it;
    // the exchange below changes that.
    Page().SetLocalScale({1, 1, 1});
    Page().SetLocalPosition({PlaceOf(pageIndex), 0, 0});
    pinching = dragging = false;
    scale = 1;
    pendingScale.reset();
    pan = {};
    const int old = std::exchange(pageIndex, index);
    // From page 1 to page 2 in a window 1920 wide the strip runs from -1920 to -3840.
    slideAnimation = ValueAnimation::Create(slideEase, EaseMode::Out, -PlaceOf(old), -PlaceOf(index));
    slideAnimation->Play(slideSeconds);
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::Slide);
}

void ImageViewer::UpdateSlide() {
    // The strip is moved before the animation is asked whether it still plays, so its last value
    // is applied as well.
    TransformExt::SetLocalPositionX(stripObject->GetTransform(), slideAnimation->Update(frameTime));
    if (slideAnimation->IsPlaying()) return;
    SetAvailable(Previous, pageIndex > 0);
    SetAvailable(Next, pageIndex == 0 || !IsLastPage());
    UiPageManager::SetMenuInputEnabled(true);
    slideAnimation.reset();
    GoTo(Stage::View);
}

// What the player does.

bool ImageViewer::OnItemEvent(const UiItemEventRecord& event) {
    // Events outside View are refused, so nothing can turn or push a page while the strip slides
    // or the screen fades.
    if (!IsIn(Stage::View)) return false;
    OnPress(event);
    return true;
}

void ImageViewer::OnPress(const UiItemEventRecord& event) {
    if (const auto button = FindByObject(buttons, event.sender)) {
        // A button's other events end here too and never reach the swipe, pinch or drag below.
        if (event.IsPress()) PressButton(button->index);
    } else if (event.kind == UiEventKind::Swipe) {
        Swipe(*event.sender->GetComponent<UiItemEventRelayA>());
    } else if (event.kind == UiEventKind::Pinch) {
        Pinch(*event.sender->GetComponent<PinchTracker>());
    } else if (IsFrom(event, GetFirstActiveItem())) {
        Drag(event);
    }
}

void ImageViewer::PressButton(int what) {
    // The bounds are tested here as well, so a press with no page on that side changes nothing.
    if (what == Previous && pageIndex > 0)
        ShowPage(pageIndex - 1);
    else if (what == Next && !IsLastPage())
        ShowPage(pageIndex + 1);
    else if (what == Close)
        GoTo(Stage::Closing);
    else
        return;
    At(steamButtons, what)->Press(PressCode::Cancel);
}

void ImageViewer::Swipe(const UiItemEventRelayA& swipe) {
    if (scale > 1 || Length(swipe.delta) <= swipeDistance) return;  // an enlarged page is pushed about
    // Without its sign an angle of -170 counts as 170, which is above 140 and turns to the next
    // page. Near 0 turns back, and a steep swipe of 90 does neither.
    const float angle = std::abs(swipe.GetAngleDegrees());
    if (angle < widestSwipe && pageIndex > 0) At(buttons, Previous)->OnMenuSubmit();
    if (angle > 180 - widestSwipe && !IsLastPage()) At(buttons, Next)->OnMenuSubmit();
}

void ImageViewer::Pinch(const PinchTracker& pinch) {
    // It is told of a finger's going, too. The first one, if it stays, pushes the page.
    pinching = std::ranges::count(pinch.Pointers(), -1, &PinchTracker::PinchPointer::id) == 0;
    dragging = false;
    pinchRatio = pinch.GetRatio();
}

void ImageViewer::Drag(const UiItemEventRecord& event) {
    const bool isDrag = event.kind == UiEventKind::Drag;
    // The exchange is reached only if no pinch is on, and it lets just the first event set the
    // start. Start and current are then equal, so a finger left over from a pinch does not make
    // the page jump.
    if ((isDrag || event.kind == UiEventKind::PointerDown) && !pinching && !std::exchange(dragging, true))
        dragStart = dragCurrent = event.pointer.position;
    if (isDrag && dragging) dragCurrent = event.pointer.position;
    if (event.kind != UiEventKind::PointerUp) return;
    // UpdateZoom has moved dragStart up to what it already used, so only the rest since the last
    // tick is added.
    if (std::exchange(dragging, false)) pan += dragCurrent - dragStart;
    EndPinch();
}

bool ImageViewerInput::HandleEvent(const UiItemEventRecord& event) {
    using enum UiEventKind;
    if (event.kind == Click && event.sender && DebugOverlay::HasInstance())
        DebugOverlay::AppendLog(
            Format("frame {0}: click on {1}", SystemManager::GetFrameCount(), event.sender->ToText()));
    const bool isForViewer =
        std::ranges::count(std::array{PointerDown, PointerUp, Click, Drag, Pinch, Swipe}, event.kind);
    // The viewer's answer is final for these six kinds: if it refuses one outside View, the group
    // does not get it either.
    return isForViewer && IsCursor(event.sender) ? controller->OnItemEvent(event)
                                                 : ControllerGroup::HandleEvent(event);
}

}  // namespace mirelane
