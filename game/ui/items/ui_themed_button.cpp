#include "game/ui/items/ui_themed_button.h"

#include "game/animation/looks/view_component.h"
#include "game/foundation/game_time.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {
namespace {

const Registered<UiThemedButton> registeredUiThemedButton;

constexpr float flashTime = 10.0f / 60;

}  // namespace

void UiThemedButton::Describe(Description& d) {
    UiButtonItem::Describe(d);
    d.Field("defaultTheme", &UiThemedButton::defaultTheme);
    d.Field("customTheme", &UiThemedButton::customTheme);
    d.Field("highlightWhenSelected", &UiThemedButton::highlightWhenSelected);
    d.Field("keepsGroupCurrent", &UiThemedButton::keepsGroupCurrent);
}

void UiThemedButton::Initialise() {
    UiButtonItem::Initialise();
    image = RequireComponent<Image>(*this);
    defaultTheme.sprites.normal = Require(image->sprite, *image, "sprite");
    defaultTheme.colours.normal = image->color;
    FillGaps(customTheme.sprites, defaultTheme.sprites);
    FillGaps(customTheme.animations, defaultTheme.animations);
    SetRest(false);  // a pointer may leave one that was switched off before it could start
}

void UiThemedButton::BindCanvas() {
    UiButtonItem::BindCanvas();
    SetStyle(false, true, true);
}

void UiThemedButton::SetDefaultTheme(const MenuLinkRecord& theme) {
    if (theme.enabled) defaultTheme = theme;
}

void UiThemedButton::SetCustomTheme(const MenuLinkRecord& theme) {
    if (theme.enabled) customTheme = theme;
}

void UiThemedButton::SetSelected(bool selected, bool useDefault, bool force) {
    if (highlighted != selected) PressIfEnabled(selected ? PressCode::Selected : PressCode::Deselected);
    highlighted = selected;
    SetStyle(useDefault, true, force);
}

void UiThemedButton::SetStyle(bool alternate, bool apply, bool force) {
    if (alternate == usesDefaultTheme && !force) return;
    usesDefaultTheme = alternate || !customTheme.enabled;
    SetRest(highlighted);
    UiAnimationSet& animations = Theme().animations;
    animation = highlighted && IsThere(animations.selected) ? &animations.selected : &animations.normal;
    if (apply) image->sprite = restingSprite;
    SetInteractable(interactable);
}

void UiThemedButton::SetInteractable(bool on) {
    interactable = on;
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    if (sprites.disabled)
        image->sprite = !on           ? sprites.disabled
                        : highlighted ? Either(sprites.selected, restingSprite)
                                      : restingSprite;
    FadeTo(!on ? colours.disabled : highlighted ? colours.selected : restingColour);
}

bool UiThemedButton::HandleEvent(const UiItemEventRecord& event) {
    if (!Takes(event)) return false;
    switch (event.kind) {
        case UiEventKind::PointerEnter:
            hovered = true;
            if (pressed || (highlighted && !highlightWhenSelected)) return true;
            PressIfEnabled(PressCode::Entered);
            break;
        case UiEventKind::PointerExit:
            hovered = false;
            if (pressed) return true;
            flashLeft = 0;
            PressIfEnabled(PressCode::Left);
            break;
        case UiEventKind::PointerDown:
            PressIfEnabled(PressCode::Pressed);
            pressed = true;
            pointerPosition = event.pointer.position;
            MarkSelected();
            break;
        case UiEventKind::PointerUp:
            PressIfEnabled(PressCode::Released);
            pressed = false;
            pointerPosition = event.pointer.position;
            break;
        case UiEventKind::Submit: HandleSubmit(event); return true;
        case UiEventKind::Click:
            if (pressed) return true;
            PressIfEnabled(PressCode::Clicked);
            Notify(event);
            return true;
        case UiEventKind::Drag:
            if (!pressed) return true;
            pointerPosition = event.pointer.position;
            Notify(event);
            return true;
        case UiEventKind::Select: HandleSelect(event); return true;
        case UiEventKind::Deselect:
            // Within a group the group decides.
            if (!menuItem->ownerGroup)
                HandleDeselect(event);
            else if (!menuItem->keepHighlight)
                menuItem->ownerGroup->RefreshAll();
            return true;
        default: return false;
    }
    Pend(event.kind);
    if (event.kind != UiEventKind::PointerUp || highlighted) Notify(event);
    return true;
}

void UiThemedButton::Notify(const UiItemEventRecord& event) const {
    if (menuHandler) menuHandler->OnItemEvent(event);
}

void UiThemedButton::MarkSelected() {
    highlighted = true;
    SetStyle(true, false, false);
    const auto& group = menuItem->ownerGroup;
    if (!group) return;
    const auto wanted = keepsGroupCurrent ? group->currentItem : menuItem;
    if (!wanted || group->currentItem != wanted) group->SetCurrent(wanted);  // the groups above hear of it
}

void UiThemedButton::HandleSelect(const UiItemEventRecord& event) {
    if (pressed) return;
    if (!highlighted) PressIfEnabled(PressCode::Selected);
    MarkSelected();
    flashLeft = 0;
    Pend(UiEventKind::Select);
    Notify(event);
}

void UiThemedButton::HandleDeselect(const UiItemEventRecord& event) {
    flashLeft = 0;
    const bool wasSelected = std::exchange(highlighted, false);
    if (pressed) return;
    if (wasSelected) PressIfEnabled(PressCode::Deselected);
    Pend(UiEventKind::Deselect);
    Notify(event);
}

void UiThemedButton::HandleSubmit(const UiItemEventRecord& event) {
    if (pressed) return;
    PressIfEnabled(PressCode::Submitted);
    Pend(UiEventKind::Submit);
    Notify(event);
}

void UiThemedButton::OnMenuSubmit() {
    if (interactable) HandleSubmit({UiEventKind::Submit, gameObject, {.type = PointerType::Mouse}});
}

void UiThemedButton::OnMenuSelect() {
    if (interactable) HandleSelect({UiEventKind::Select, gameObject, {.type = PointerType::Mouse}});
}

void UiThemedButton::OnMenuDeselect() {
    if (!interactable) return;
    HandleDeselect({UiEventKind::Deselect, gameObject, {.type = PointerType::Mouse}});
    deselectedByMenu = true;
}

void UiThemedButton::ClearState(bool) {
    if (!interactable || !highlighted || deselectedByMenu) return;
    highlighted = false;
    flashLeft = 0;
    Pend(UiEventKind::Clear);
}

void UiThemedButton::ApplyPendingState() {
    if (animation) animation->Update();
    if (flashLeft > 0 && (flashLeft -= GameTime::DeltaTime()) <= 0) image->sprite = restingSprite;
}

void UiThemedButton::ResetState() {
    deselectedByMenu = false;
    Show(std::exchange(pendingEvent, UiEventKind::None));
    UiButtonItem::ResetState();
}

void UiThemedButton::Show(UiEventKind event) {
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    UiAnimationSet& animations = Theme().animations;
    switch (event) {
        case UiEventKind::PointerEnter:
            image->sprite = Either(sprites.highlighted,
                                   highlighted ? Either(sprites.selected, sprites.normal) : sprites.normal);
            FadeTo(colours.highlighted);
            Play(animations.highlighted);
            break;
        case UiEventKind::PointerExit:
            image->sprite = restingSprite;
            FadeTo(restingColour);
            if (animation == &animations.highlighted)
                Play(highlighted ? animations.selected : animations.normal);
            break;
        case UiEventKind::PointerDown:
            image->sprite = Either(sprites.pressed, sprites.normal);
            restingColour = colours.pressed;
            FadeTo(restingColour);
            Play(animations.pressed);
            break;
        case UiEventKind::Submit:
            if (sprites.selected) restingSprite = sprites.selected;
            if (sprites.pressed) {
                image->sprite = sprites.pressed;
                flashLeft = flashTime;
            }
            view->colour = colours.pressed;
            restingColour = colours.selected;
            FadeTo(restingColour);
            Play(animations.pressed);
            break;
        case UiEventKind::Select:
        case UiEventKind::Clear: ShowRest(true); break;
        case UiEventKind::Deselect: ShowRest(false); break;
        case UiEventKind::PointerUp: ShowRest(highlighted); break;
        default: break;
    }
}

void UiThemedButton::SetRest(bool asSelected) {
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    restingSprite = asSelected ? Either(sprites.selected, sprites.normal) : sprites.normal;
    restingColour = asSelected ? colours.selected : colours.normal;
}

void UiThemedButton::ShowRest(bool asSelected) {
    SetRest(asSelected);
    image->sprite = restingSprite;
    FadeTo(restingColour);
    Play(asSelected ? Theme().animations.selected : Theme().animations.normal);
}

void UiThemedButton::FadeTo(Color colour) {
    if (!locked && gameObject->IsActive()) {
        DisplayAnim::PlayColour(*view, colour, Theme().colours.fadeTime);
        return;
    }
    DisplayAnim::Stop(*view);
    view->colour = colour;
}

void UiThemedButton::Play(UiSpriteAnimator& next) {
    if (animation) animation->Stop();
    animation = &next;
    animation->Play();
}

}  // namespace mirelane
