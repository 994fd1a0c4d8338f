#include "game/ui/items/list_scroller.h"

#include <algorithm>

#include "engine/interface/scroll_view.h"
#include "game/input/input_manager.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<ListScroller> registeredListScroller;

constexpr float scrollSeconds = 0.2f, barFadeSeconds = 0.4f;
constexpr int pressAreaFrames = 10;

}  // namespace

void ListScroller::Describe(Description& d) {
    d.Field("roots", &ListScroller::roots);
    d.Field("content", &ListScroller::content);
    d.Field("viewport", &ListScroller::viewport);
    d.Field("scrollView", &ListScroller::scrollView);
    d.Field("backgroundItem", &ListScroller::backgroundItem);
    d.Field("pressArea", &ListScroller::pressArea);
    d.Field("indicators", &ListScroller::indicators);
    d.Field("dragFactor", &ListScroller::dragFactor);
    d.Field("threshold", &ListScroller::threshold);
    d.Field("keyScrollStep", &ListScroller::keyScrollStep);
    d.Field("indicatorsEnabled", &ListScroller::indicatorsEnabled);
    d.Field("keyScrollRepeatEnabled", &ListScroller::keyScrollRepeatEnabled);
    d.Field("keyScrollPressEnabled", &ListScroller::keyScrollPressEnabled);
}

void ListScroller::Awake() {
    Require(scrollView, *this, "scrollView");
    Require(viewport, *this, "viewport");
    for (const auto& root : roots)
        std::ranges::copy(Require(root, *this, "roots")->FindAllBelow<UiButtonItem>(),
                          std::back_inserter(rootItems));
    layoutProxy = RequireComponent<LayoutElementProxy>(Require(content, *this, "content")->GetTransform());
    barView = &scrollView->gameObject->GetOrAddComponent<ViewComponent>();
    barView->SetAlphaFactor(0);
}

void ListScroller::Attach(GameObject& object) const {
    Transform& place = object.GetTransform();
    const Vector3 position = place.Position();
    place.SetParent(&content->GetTransform());
    place.SetPosition(position);
}

// The range.

void ListScroller::Refresh() {
    if (!scrollView->gameObject->IsActive()) return;
    ParkContent();
    RebuildRange();
}

/// Out of sight, until its rows have their places.
void ListScroller::ParkContent() const {
    RectTransform& rectangle = RectangleOf(content->GetTransform());
    rectangle.SetAnchoredPosition(
        {rectangle.AnchoredPosition().x, -RectangleOf(viewport->GetTransform()).SizeDelta().y});
}

void ListScroller::RebuildRange() {
    const float height = layoutProxy->MinHeight();
    float range =
        height < 0 ? 0 : std::min(height, height - RectangleOf(viewport->GetTransform()).SizeDelta().y);
    if (range < threshold) range = 0;
    scrollView->StopTween();
    scrollView->ScrollTo({}, 0);
    scrollView->SetContent({0, range});
    if (const auto dragged = GetComponent<ScrollView>(); dragged && range < 0)
        dragged->movement = ScrollView::Movement::Clamped;
    if (indicatorsEnabled) ShowIndicators(range >= threshold);
}

void ListScroller::ShowIndicators(bool scrolls) {
    const auto show = [bar = barView, indicator = indicators[0]](float opacity) {
        if (bar) bar->SetAlphaFactor(opacity);
        if (indicator) indicator->SetAlphaFactor(opacity);
    };
    fade.Kill();  // it would bring the bar back beside a list that has become short
    if (scrolls)
        fade = Tweens::Float([] { return 0.0f; }, show, 1, barFadeSeconds).LinkTo(gameObject);
    else
        show(0);
    if (indicators[1]) indicators[1]->SetAlphaFactor(scrolls ? 0 : 1);
}

// The frame.

void ListScroller::UpdateAnimated(float deltaTime) {
    if (!scrollView->gameObject->IsActive()) return;
    FollowPointers();
    scrollView->Update(deltaTime);
    UpdateKeys();
    ApplyScrollPosition();
}

void ListScroller::UpdateKeys() {
    if (keyScrollRepeatEnabled) KeyScrollRepeat();
    if (keyScrollPressEnabled) KeyScrollPress();
    idleSeen = idleSeen || !UiPageManager::IsBusy();
}

void ListScroller::KeyScrollRepeat() {
    using enum InputButton;
    const bool up = InputManager::IsRepeatButton(0, Up), down = InputManager::IsRepeatButton(0, Down);
    KeyScroll(up ? -1.0f : down ? 1.0f : 0.0f);
}

void ListScroller::KeyScrollPress() {
    constexpr float perNotch = 120;  // a touchpad turns it by less, and a quick hand by several in a frame
    KeyScroll(-InputManager::GetScroll().y / perNotch);
}

void ListScroller::KeyScroll(float steps) {
    if (!scrollView) return;
    ReleaseKeyScroll();
    // A question may lie over the list.
    if (steps == 0 || !scrollView->trackItem->pageOwner->IsReachable()) return;
    // Of steps that come quickly each is a whole one.
    scrollView->ScrollTo(scrollView->Destination() + Vector2(0, steps * keyScrollStep), scrollSeconds);
    barState = State::KeyScroll;
}

void ListScroller::ReleaseKeyScroll() {
    if (barState == State::KeyScroll && !scrollView->IsTweening()) barState = State::Released;
}

void ListScroller::ApplyScrollPosition() const {
    RectangleOf(content->GetTransform()).SetAnchoredPosition(scrollView->Position());
}

// The pointers.

bool ListScroller::OnEvent(const UiItemEventRecord& event) {
    const auto item = enabled ? event.sender->GetComponent<UiButtonItem>() : nullptr;
    if (!item) return true;
    if (event.kind == UiEventKind::PointerDown) BeginDrag(item, event.pointer);
    if (event.kind == UiEventKind::Drag) Drag(item, event.pointer);
    return true;
}

void ListScroller::BeginDrag(const Ref<UiButtonItem>& item, const PointerEvent& pointer) {
    if (item == scrollView->handleItem) {
        ScrollBy(pointer.position, 0);
        barState = State::Pressed;
    }
    pressPosition = item->pointerPosition;
    pressId = pointer.pointerId;
}

void ListScroller::Drag(const Ref<UiButtonItem>& item, const PointerEvent& pointer) {
    const bool isBar = item == scrollView->handleItem;
    if (!isBar && item != backgroundItem && std::ranges::find(entries, item) == entries.end()) return;
    scrollView->StopTween();  // the list stays under the pointer
    if (isBar) {
        ScrollBy(item->pointerPosition, 0);
        barState = State::Dragged;
        return;
    }
    // Another finger takes over from where it was.
    if (std::exchange(pressId, pointer.pointerId) != pointer.pointerId)
        pressPosition = item->pointerPosition - pointer.movement;
    const float way = (item->pointerPosition.y - pressPosition.y) * dragFactor;
    scrollView->ScrollTo(scrollView->Position() + Vector2(0, way), 0);
    pressPosition = item->pointerPosition;
}

/// A button that has lost its highlight doesn't tell of its release.
void ListScroller::FollowPointers() {
    if (pressArea && pressArea->pressed) {
        pressAreaState = State::Pressed;
        pressAreaRest = pressAreaFrames;
    } else if (pressAreaRest > 0 && --pressAreaRest == 0) {
        pressAreaState = State::Released;
    }
    const bool isBarHeld = barState == State::Pressed || barState == State::Dragged;
    if (isBarHeld && !scrollView->handleItem->pressed) barState = State::Released;
}

}  // namespace mirelane
