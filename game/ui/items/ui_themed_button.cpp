/*
 * Runs a button that draws its sprites, colours and animations from a default or a custom theme.
 * restingSprite and restingColour hold what it goes back to: SetRest works them out, and ShowRest
 * also puts them on the image. Events and the Simulate calls share HandleSelect and HandleSubmit,
 * so player and menu have the same effect. The animation in use is a pointer into a theme and
 * moves only when ApplyPendingState steps it.
 */
#include "game/ui/items/ui_themed_button.h"

#include "game/animation/looks/view_component.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

static const Registered<UiThemedButton> registeredUiThemedButton;

void UiThemedButton::Describe(Description& d) {
    UiBlinkingItem::Describe(d);
    d.Field("defaultTheme", &UiThemedButton::defaultTheme);
    d.Field("customTheme", &UiThemedButton::customTheme);
    d.Field("keepsGroupCurrent", &UiThemedButton::keepsGroupCurrent);
}

void UiThemedButton::Initialise() {
    UiBlinkingItem::Initialise();
    // The image gives the default theme its normal sprite and colour before the custom theme fills
    // its gaps from it.
    defaultTheme.sprites.normal = image->sprite;
    defaultTheme.colours.normal = image->color;
    FillGaps(customTheme.sprites, defaultTheme.sprites);
    FillGaps(customTheme.animations, defaultTheme.animations);
    SetRest(false);  // a pointer may leave one that was switched off before it could start
}

void UiThemedButton::BindCanvas() {
    UiBlinkingItem::BindCanvas();
    ApplyVisualState(false, true, true);
}

void UiThemedButton::SetDefaultTheme(const MenuLinkRecord& theme) {
    if (theme.enabled) defaultTheme = theme;
}

void UiThemedButton::SetCustomTheme(const MenuLinkRecord& theme) {
    if (theme.enabled) customTheme = theme;
}

void UiThemedButton::SetSelected(bool selected, bool useDefault, bool force) {
    // Compared before the flag changes, so that setting the same state again sends no code.
    if (highlighted != selected) PressIfEnabled(selected ? PressCode::Selected : PressCode::Deselected);
    highlighted = selected;
    ApplyVisualState(useDefault, true, force);
}

void UiThemedButton::ApplyVisualState(bool useDefault, bool apply, bool force) {
    if (useDefault == usesDefaultTheme && !force) return;
    // Without an enabled custom theme the default one stays in use, whatever is asked for. A call
    // with useDefault false then differs from the flag each time and goes through even without
    // force.
    usesDefaultTheme = useDefault || !customTheme.enabled;
    SetRest(highlighted);
    UiAnimationSet& animations = Theme().animations;
    // Only chosen here; Play is what starts an animation.
    animation = highlighted && IsThere(animations.selected) ? &animations.selected : &animations.normal;
    if (apply) image->sprite = restingSprite;
    // Called with the value it already has, to bring the colour, and the sprite where there is a
    // disabled one, in line with the theme.
    SetInteractable(interactable);
}

void UiThemedButton::SetInteractable(bool on) {
    interactable = on;
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    // A theme without a disabled sprite shows the change by colour alone, and the image keeps its
    // sprite.
    if (sprites.disabled) {
        image->sprite = !on           ? sprites.disabled
                        : highlighted ? Either(sprites.selected, restingSprite)
                                      : restingSprite;
        EndBlinkOn(image->sprite);
    }
    ApplyColour(!on ? colours.disabled : highlighted ? colours.selected : restingColour);
}

bool UiThemedButton::HandleEvent(const UiItemEventRecord& event) {
    if (!Takes(event)) return false;
    switch (event.kind) {
        case UiEventKind::PointerEnter:
            hovered = true;
            if (pressed || (highlighted && !reselectOnEnter)) return true;
            PressIfEnabled(PressCode::Entered);
            break;
        case UiEventKind::PointerExit:
            hovered = false;
            if (pressed) return true;
            StopBlink();
            PressIfEnabled(PressCode::Left);
            break;
        case UiEventKind::PointerDown:
            if (pressed) return true;  // a key that is held says so in every frame
            PressIfEnabled(PressCode::Pressed);
            // Set before MarkSelected, which may change the group's current item: should a select
            // come back from there, HandleSelect ends at its test of this flag.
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
        case UiEventKind::Deselect: OnDeselected(event); return true;
        default: return false;
    }
    // Only enter, exit, down and up get this far, as the other cases have returned. A release is
    // raised in any case, but the handler hears of it only while the button is highlighted.
    Raise(event.kind);
    if (event.kind != UiEventKind::PointerUp || highlighted) Notify(event);
    return true;
}

void UiThemedButton::MarkSelected() {
    highlighted = true;
    ApplyVisualState(true, false, false);
    const auto& group = menuItem->ownerGroup;
    if (!group) return;
    // With keepsGroupCurrent, a group that has a current item keeps it and SetCurrent isn't
    // called. Otherwise this button's item becomes the current one, unless it is already.
    const auto wanted = keepsGroupCurrent ? group->currentItem : menuItem;
    if (!wanted || group->currentItem != wanted) group->SetCurrent(wanted);  // the groups above hear of it
}

void UiThemedButton::HandleSelect(const UiItemEventRecord& event) {
    if (pressed) return;
    // Has to come before MarkSelected, which sets the flag tested here.
    if (!highlighted) PressIfEnabled(PressCode::Selected);
    MarkSelected();
    StopBlink();
    Raise(UiEventKind::Select);
    Notify(event);
}

void UiThemedButton::HandleSubmit(const UiItemEventRecord& event) {
    if (pressed) return;
    PressSubmitted();
    Raise(UiEventKind::Submit);
    Notify(event);
}

void UiThemedButton::SimulateSubmit() {
    if (interactable) HandleSubmit(OwnEvent(UiEventKind::Submit));
}

void UiThemedButton::SimulateSelect() {
    if (interactable) HandleSelect(OwnEvent(UiEventKind::Select));
}

void UiThemedButton::SimulateDeselect() {
    if (!interactable) return;
    UnhighlightWithEvent(OwnEvent(UiEventKind::Deselect));
    // Makes DropSelection do nothing until ResetState takes the flag back.
    deselectedByMenu = true;
}

void UiThemedButton::DropSelection() {
    if (!interactable || !highlighted || deselectedByMenu) return;
    highlighted = false;
    StopBlink();
    Raise(UiEventKind::Clear);
}

// The animators don't advance by themselves: without this call in each frame, Play would show the
// first sprite and stay there.
void UiThemedButton::ApplyPendingState() {
    if (animation) animation->Update();
}

void UiThemedButton::ResetState() {
    deselectedByMenu = false;
    // The pending event is replaced by None as it is read, so it is shown once. None itself
    // changes nothing in Show.
    Show(std::exchange(pendingEvent, UiEventKind::None));
    UiBlinkingItem::ResetState();
}

void UiThemedButton::Show(UiEventKind event) {
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    UiAnimationSet& animations = Theme().animations;
    switch (event) {
        case UiEventKind::PointerEnter:
            image->sprite = Either(sprites.highlighted,
                                   highlighted ? Either(sprites.selected, sprites.normal) : sprites.normal);
            ApplyColour(colours.highlighted);
            Play(animations.highlighted);
            break;
        case UiEventKind::PointerExit:
            image->sprite = restingSprite;
            ApplyColour(restingColour);
            // Only the hover animation gives way when the pointer leaves; one started by a submit,
            // for instance, plays on.
            if (animation == &animations.highlighted)
                Play(highlighted ? animations.selected : animations.normal);
            break;
        case UiEventKind::PointerDown:
            image->sprite = Either(sprites.pressed, sprites.normal);
            // The pressed colour counts as the one at rest until the release, where ShowRest works
            // it out anew.
            restingColour = colours.pressed;
            ApplyColour(restingColour);
            Play(animations.pressed);
            break;
        case UiEventKind::Submit:
            // Set before Blink, which is given this sprite to return to.
            if (sprites.selected) restingSprite = sprites.selected;
            if (sprites.pressed) Blink(sprites.pressed, restingSprite);
            view->colour = colours.pressed;
            restingColour = colours.selected;
            ApplyColour(restingColour);
            Play(animations.pressed);
            break;
        case UiEventKind::Select:
        case UiEventKind::Clear: ShowRest(true); break;
        case UiEventKind::Deselect: ShowRest(false); break;
        case UiEventKind::PointerUp: ShowRest(highlighted); break;
        default: break;
    }
}

// Changes what the button goes back to without writing the image itself. A blink gets the new
// sprite to end on, or it would bring back the one from before.
void UiThemedButton::SetRest(bool asSelected) {
    const UiSpriteSet& sprites = Theme().Sprites();
    const UiColourSet& colours = Theme().colours;
    restingSprite = asSelected ? Either(sprites.selected, sprites.normal) : sprites.normal;
    restingColour = asSelected ? colours.selected : colours.normal;
    EndBlinkOn(restingSprite);
}

void UiThemedButton::ShowRest(bool asSelected) {
    SetRest(asSelected);
    image->sprite = restingSprite;
    ApplyColour(restingColour);
    Play(asSelected ? Theme().animations.selected : Theme().animations.normal);
}

void UiThemedButton::ApplyColour(Color colour) {
    FadeTo(colour, Theme().colours.fadeTime, locked || !gameObject->IsActiveSelf());
}

// Keeps a pointer to `next`, so it has to be an animator that lasts, such as one of a theme. The
// one before is stopped even if it is the same. If `next` has no frames, its Play does nothing and
// the image keeps its sprite.
void UiThemedButton::Play(UiSpriteAnimator& next) {
    if (animation) animation->Stop();
    animation = &next;
    animation->Play();
}

}  // namespace mirelane
