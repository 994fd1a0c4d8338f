/*
 * Walks a position through a list of ids and shows the sprite and caption of the id found there.
 * Events on the arrows reach Move through PressArrow, as do held repeats, and Refresh shows and
 * reports the result. The middle part reports the current id without moving. An empty list makes
 * stepping, showing and confirming do nothing.
 */
#include "game/screens/options/widgets/option_stepper_item.h"

#include <algorithm>
#include <numeric>

#include "game/animation/looks/view_component.h"

namespace mirelane {

static const Registered<OptionStepperItem> registeredOptionStepperItem;

void OptionStepperItem::Describe(Description& d) {
    OptionArrowsItem::Describe(d);
    d.Field("sprites", &OptionStepperItem::sprites);
    d.Field("valueImage", &OptionStepperItem::valueImage);
    d.Field("caption", &OptionStepperItem::caption);
    d.Field("captionKeys", &OptionStepperItem::captionKeys);
    d.Field("valueChanged", &OptionStepperItem::valueChanged);
    d.Field("valueConfirmed", &OptionStepperItem::valueConfirmed);
}

void OptionStepperItem::Awake() {
    OptionArrowsItem::Awake();
    RequireComponent<UiMenuItem>(*this);
    Require(valueImage, *this, "valueImage");
    Require(sprites, *this, "sprites");
    // Until SetIds is called every picture is in the list: four sprites give ids 0, 1, 2, 3. Ids
    // set before Awake are overwritten.
    ids.resize(sprites.size());
    std::iota(ids.begin(), ids.end(), 0);
}

void OptionStepperItem::SetIds(std::vector<int> newIds) {
    ids = std::move(newIds);
    // With four sprites, {2, 0, 7, 1} becomes {2, 0}. The position stays as it was, so a caller
    // should follow up with SetPosition, which clamps it to the new list and shows it.
    ids.erase(std::ranges::find_if(ids, [this](int id) { return id >= std::ssize(sprites); }), ids.end());
    // With one id or none there is nowhere to step to.
    for (const Role arrow : {BackArrow, ForwardArrow}) parts[arrow]->SetInteractable(Count() > 1);
}

void OptionStepperItem::SetPosition(int place) {
    if (ids.empty()) return;
    position = std::clamp(place, 0, Count() - 1);
    Refresh(false);
}

void OptionStepperItem::Refresh(bool notify) {
    if (ids.empty()) return;
    // The position counts within ids, but sprites and captionKeys are both looked up by the id
    // itself.
    const int id = At(ids, position);
    valueImage->sprite = At(sprites, id);
    if (caption) caption->SetKey(At(captionKeys, id));
    if (!notify) return;
    parts[BackArrow]->Press(PressCode::Selected);
    valueChanged.Invoke(id);
}

bool OptionStepperItem::OnPress(const UiItemEventRecord& event) {
    const auto part = TakePart(event);
    if (!part) return true;
    if (part->index == BackArrow) return StepBack(*part, event.kind);
    if (part->index == ForwardArrow) return StepForward(*part, event.kind);
    return part->index == Middle && PressMiddle(event.kind);
}

bool OptionStepperItem::PressMiddle(UiEventKind code) {
    if (IsConfirm(code) && !ids.empty()) valueConfirmed.Invoke(At(ids, position));
    return true;
}

void OptionStepperItem::Move(int direction, bool fresh) {
    if (ids.empty()) return;
    const int wanted = position + direction;
    // At the last of four ids, a fresh step forward goes from 3 to 0; a repeated one is clamped to
    // 3, so nothing changes and nobody is told.
    const int next = fresh ? WrapIndex(wanted, Count()) : std::clamp(wanted, 0, Count() - 1);
    if (std::exchange(position, next) != next) Refresh(true);
}

void OptionStepperItem::Highlight() {
    OptionArrowsItem::Highlight();
    RequireComponent<ViewComponent>(*valueImage)->SetColour(Color::White());
}

void OptionStepperItem::Unhighlight() {
    // The base also drops the held part; without it an arrow could go on stepping after the player
    // has left.
    OptionArrowsItem::Unhighlight();
    RequireComponent<ViewComponent>(*valueImage)->SetColour(Color::Black());
}

}  // namespace mirelane
