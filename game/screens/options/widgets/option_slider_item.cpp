/*
 * Keeps a whole number and the x of a thumb in step with each other. Arrows change the number
 * through Move, and Refresh places the thumb; the track and the thumb go the other way, from
 * FollowPointer through DragThumb to ValueFromPosition, which also ends in Refresh. So after each
 * change the thumb rests exactly on a step.
 */
#include "game/screens/options/widgets/option_slider_item.h"

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "game/animation/transform_ext.h"
#include "game/platform/system_manager.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<OptionSliderItem> registeredOptionSliderItem;

void OptionSliderItem::Describe(Description& d) {
    OptionArrowsItem::Describe(d);
    d.Field("maxValue", &OptionSliderItem::maxValue);
    d.Field("minX", &OptionSliderItem::minX);
    d.Field("maxX", &OptionSliderItem::maxX);
    d.Field("ratioChanged", &OptionSliderItem::ratioChanged);
}

void OptionSliderItem::Awake() {
    OptionArrowsItem::Awake();
    // Both spans are divisors later on, maxValue in Refresh and maxX - minX in ValueFromPosition,
    // so this check comes before the first Refresh.
    if (maxValue <= 0 || maxX <= minX) throw StateError(ToText() + " has nowhere to slide");
    Refresh(false);
}

void OptionSliderItem::SetValue(int newValue) {
    value = std::clamp(newValue, 0, maxValue);
    Refresh(false);
}

void OptionSliderItem::Refresh(bool notify) {
    const float ratio = static_cast<float>(value) / static_cast<float>(maxValue);
    // From minX -100 to maxX 100, value 3 of 10 gives ratio 0.3 and x -40.
    TransformExt::SetLocalPositionX(ThumbPlace(), minX + (maxX - minX) * ratio);
    if (!notify) return;
    parts[Thumb]->Press(PressCode::Selected);
    ratioChanged.Invoke(ratio);
}

bool OptionSliderItem::OnPress(const UiItemEventRecord& event) {
    const auto part = TakePart(event);
    if (!part) return false;
    if (part->index == BackArrow) return StepDown(*part, event.kind);
    if (part->index == ForwardArrow) return StepUp(*part, event.kind);
    if (part->index == Middle) PressTrack(*part, event);
    if (part->index == Thumb) PressThumb(*part, event);
    return false;
}

void OptionSliderItem::Move(int direction, bool) {
    const int before = std::exchange(value, std::clamp(value + direction, 0, maxValue));
    // A step against either end changes nothing, so listeners hear nothing.
    if (value != before) Refresh(true);
}

void OptionSliderItem::PressTrack(UiButtonItem& part, const UiItemEventRecord& event) {
    // Both from the middle of the page.
    const float pointerX =
        event.pointer.position.x * UiUnitsPerPixel() - SystemManager::GetWindowSize().x / 2;
    const float thumbX = UiPageManager::WorldToPageLocal(parts[Thumb]->gameObject).x;
    // Adds the distance from thumb to pointer to the thumb's local x: a pointer at 300, a thumb at
    // 100 and a local x of 40 give 240.
    FollowPointer(part, event, ThumbPlace().LocalPosition().x + pointerX - thumbX);
}

void OptionSliderItem::PressThumb(UiButtonItem& part, const UiItemEventRecord& event) {
    FollowPointer(part, event, ThumbPlace().LocalPosition().x);
}

void OptionSliderItem::FollowPointer(UiButtonItem& part, const UiItemEventRecord& event,
                                     float thumbXAtPress) {
    if (event.kind == UiEventKind::PointerUp) return ValueFromPosition();
    if (event.kind != UiEventKind::PointerDown && event.kind != UiEventKind::Drag) return;
    const float pointerX = event.pointer.position.x * UiUnitsPerPixel();
    if (event.kind == UiEventKind::PointerDown) {
        heldPart = &part;
        pressPointerX = pointerX;
        // Later drags are measured from these two, not from the last event, so snapping to steps
        // doesn't add up. Pressed at 500 with base 40, a pointer at 530 puts the thumb at 70
        // before it snaps.
        dragBaseX = thumbXAtPress;
    }
    DragThumb(pointerX);
}

void OptionSliderItem::DragThumb(float pointerX) {
    TransformExt::SetLocalPositionX(ThumbPlace(),
                                    std::clamp(pointerX - pressPointerX + dragBaseX, minX, maxX));
    ValueFromPosition();
}

void OptionSliderItem::ValueFromPosition() {
    const float along = (ThumbPlace().LocalPosition().x - minX) / (maxX - minX);
    // With a maximum of 10 there are 11 bands: halfway gives 5.5 and so 5, while the far end gives
    // 11 and needs the clamp. A thumb already on a step gives the same value again, so the release
    // doesn't shift it.
    value = std::clamp(ToInt(std::floor(along * static_cast<float>(maxValue + 1))), 0, maxValue);
    Refresh(true);
}

// A window 1920 units wide on a screen of 3840 pixels gives 0.5.
float OptionSliderItem::UiUnitsPerPixel() { return SystemManager::GetWindowSize().x / Screen::Size().x; }

}  // namespace mirelane
