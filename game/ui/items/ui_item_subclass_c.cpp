/*
 * Runs a menu entry that can stay marked as chosen, and gives it sprites and colours to match.
 * Events and calls from the menu meet in HighlightWithEvent and Activate, which change the flags
 * first, then raise the event for its look and tell the menu handler. spriteSet and colourSet are
 * working copies of one of two layouts; currentSprite and currentColour hold the look at rest.
 * BuildLayouts has to run before the first UseLayout, which copies from those layouts.
 */
#include "game/ui/items/ui_item_subclass_c.h"

#include <utility>

#include "game/animation/looks/view_component.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

static const Registered<UiItemSubclassC> registeredUiItemSubclassC;

void UiItemSubclassC::Describe(Description& d) {
    UiBlinkingItem::Describe(d);
    d.Field("spriteSet", &UiItemSubclassC::spriteSet);
    d.Field("colourSet", &UiItemSubclassC::colourSet);
    d.Field("normalLayout", &UiItemSubclassC::normalLayout);
}

void UiItemSubclassC::Initialise() {
    UiBlinkingItem::Initialise();
    BuildLayouts();
}

void UiItemSubclassC::BindCanvas() {
    UiBlinkingItem::BindCanvas();
    UseLayout(false, true, true);
}

void UiItemSubclassC::BuildLayouts() {
    // The image as it stands gives the normal sprite and colour. This comes before the copies
    // below, or highlightLayout would lack them.
    currentSprite = spriteSet.normal = image->sprite;
    currentColour = colourSet.normal = image->color;
    highlightLayout.sprites = spriteSet;
    highlightLayout.colours = colourSet;
    // An enabled normalLayout has only its sprites filled up; its colours stay as they were set.
    // One that isn't enabled becomes equal to the other layout, so that a switch between them
    // changes nothing.
    if (normalLayout.enabled)
        FillGaps(normalLayout.sprites, spriteSet);
    else
        normalLayout = highlightLayout;
}

void UiItemSubclassC::UseLayout(bool alternate, bool apply, bool force) {
    if (alternate == usesHighlightLayout && !force) return;
    usesHighlightLayout = alternate;
    const MenuLinkRecord& layout = alternate ? highlightLayout : normalLayout;
    spriteSet = layout.Sprites();
    colourSet = layout.colours;
    // The mark goes before the highlight, and the highlight before the normal look. The first two
    // fall back on the sprite at rest so far, which may come from the layout used before.
    currentSprite = chosenMark    ? Either(spriteSet.selected, currentSprite)
                    : highlighted ? Either(spriteSet.highlighted, currentSprite)
                                  : spriteSet.normal;
    currentColour = ColourOfState(highlighted, colourSet.normal);
    if (apply) Rest(currentSprite, currentColour);
}

// Leaves currentSprite and currentColour alone, so that the look at rest is still known when the
// item is switched on again.
void UiItemSubclassC::SetInteractable(bool on) {
    interactable = on;
    image->sprite =
        on ? SpriteOfState(highlighted, currentSprite) : Either(spriteSet.disabled, currentSprite);
    EndBlinkOn(image->sprite);
    ApplyColour(on ? ColourOfState(highlighted, currentColour) : colourSet.disabled);
}

bool UiItemSubclassC::HandleEvent(const UiItemEventRecord& event) {
    if (!Takes(event)) return false;
    switch (event.kind) {
        case UiEventKind::PointerEnter:
            hovered = true;
            // Entering raises nothing here but asks the menu item to select. An item that is
            // already highlighted asks again only with reselectOnEnter, and a pressed one doesn't
            // ask.
            if (!pressed && (!highlighted || reselectOnEnter)) menuItem->Select();
            break;
        case UiEventKind::PointerExit:
            hovered = false;
            if (pressed) break;
            StopBlink();
            Raise(event.kind);
            Notify(event);
            break;
        case UiEventKind::PointerDown:
            pressed = true;
            pointerPosition = event.pointer.position;
            SetHighlighted(true);
            Raise(event.kind);
            PressIfEnabled(PressCode::Pressed);
            Notify(event);
            break;
        case UiEventKind::PointerUp:
            pressed = false;
            pointerPosition = event.pointer.position;
            PressIfEnabled(PressCode::Released);
            Raise(event.kind);
            // The look follows each release, but the handler hears of it only if the highlight is
            // still there; ClearState may have taken it away during the press.
            if (highlighted) Notify(event);
            break;
        case UiEventKind::Click:
            if (!pressed) PressIfEnabled(PressCode::Clicked);
            // Activate does nothing while pressed is set, so a click counts only once the release
            // has cleared it.
            Activate(event);
            break;
        case UiEventKind::Drag:
            if (!pressed) break;
            pointerPosition = event.pointer.position;
            Notify(event);
            break;
        case UiEventKind::Select: HighlightWithEvent(AcceptsPointerButton(event.pointer), event); break;
        case UiEventKind::Deselect: OnDeselected(event); break;
        case UiEventKind::Submit: Activate(event); break;
        default: return false;
    }
    return true;
}

void UiItemSubclassC::HighlightWithEvent(bool on, const UiItemEventRecord& event) {
    if (pressed) return;
    // Tested before SetHighlighted changes the flag: selecting a highlighted item again sends no
    // second code, though the look and the handler still follow.
    if (!highlighted) PressIfEnabled(PressCode::Selected);
    SetHighlighted(on);
    StopBlink();
    Raise(UiEventKind::Select);
    Notify(event);
}

void UiItemSubclassC::Activate(const UiItemEventRecord& event) {
    if (pressed) return;
    SetHighlighted(true);
    Raise(event.kind);
    // The mark is set before the menu item is told, so that an OnMenuChoose(true) coming back from
    // there finds it and doesn't submit again. A repeated submit skips this call but still does
    // the rest.
    if (!std::exchange(chosenMark, true)) menuItem->SelectWithNotify();
    PressSubmitted();
    Notify(event);
}

void UiItemSubclassC::MarkChosen(bool chosen) {
    if (chosen) {
        if (!std::exchange(chosenMark, true)) PressIfEnabled(PressCode::Selected);
        menuItem->SelectWithNotify();
    } else {
        menuItem->SetChosenState(true);
    }
    SetHighlighted(chosen);
}

void UiItemSubclassC::OnMenuChoose(bool chosen) {
    if (chosen) {
        if (!chosenMark) OnMenuSubmit();
        return;
    }
    if (std::exchange(chosenMark, false)) menuItem->SetChosenState(true);
    highlighted = false;
}

void UiItemSubclassC::ClearState(bool alsoUnchoose) {
    highlighted = false;
    // Without alsoUnchoose the mark stays, and Clear then shows the selected look, because both
    // functions that pick by state ask for the mark first.
    if (alsoUnchoose) chosenMark = false;
    StopBlink();
    Raise(UiEventKind::Clear);
}

// PointerEnter changes only the image and its fade, so that PointerExit can return to the look at
// rest. PointerDown keeps the sprite at rest but replaces the colour; the other cases set both
// through Rest.
void UiItemSubclassC::Show(UiEventKind event) {
    const Ref<Sprite>& plain = spriteSet.normal;
    switch (event) {
        case UiEventKind::PointerEnter:
            image->sprite =
                highlighted && spriteSet.selected ? spriteSet.selected : Either(spriteSet.highlighted, plain);
            ApplyColour(colourSet.highlighted);
            break;
        case UiEventKind::PointerExit: Rest(SpriteOfState(false, currentSprite), currentColour); break;
        case UiEventKind::Select: Rest(SpriteOfState(true, plain), colourSet.highlighted); break;
        case UiEventKind::Deselect:
        case UiEventKind::Clear:
            Rest(SpriteOfState(false, plain), ColourOfState(false, colourSet.normal));
            break;
        case UiEventKind::PointerDown:
            image->sprite = Either(spriteSet.pressed, plain);
            ApplyColour(currentColour = colourSet.pressed);
            break;
        case UiEventKind::Submit:
            view->colour = colourSet.pressed;
            Rest(Either(spriteSet.selected, currentSprite), colourSet.selected);
            // Comes after Rest, since StartBlink takes the sprite to return to from currentSprite.
            if (spriteSet.pressed) StartBlink(spriteSet.pressed);
            break;
        case UiEventKind::PointerUp:
        case UiEventKind::Click:
            // A chosen item gets its selected sprite or else the normal one, a merely highlighted
            // one its highlighted sprite or else the normal one, and any other keeps the sprite at
            // rest.
            Rest(chosenMark || highlighted ? SpriteOfState(!chosenMark, plain) : currentSprite,
                 ColourOfState(highlighted, colourSet.normal));
            break;
        default: break;
    }
}

// A mark without a selected sprite falls through to the choice by `lit`. ColourOfState has no such
// way out: there the mark gives the selected colour.
const Ref<Sprite>& UiItemSubclassC::SpriteOfState(bool lit, const Ref<Sprite>& plain) const {
    if (chosenMark && spriteSet.selected) return spriteSet.selected;
    return lit ? Either(spriteSet.highlighted, plain) : plain;
}

Color UiItemSubclassC::ColourOfState(bool lit, Color plain) const {
    return chosenMark ? colourSet.selected : lit ? colourSet.highlighted : plain;
}

void UiItemSubclassC::Rest(const Ref<Sprite>& sprite, Color colour) {
    image->sprite = currentSprite = sprite;
    ApplyColour(currentColour = colour);
}

void UiItemSubclassC::ApplyColour(Color colour) {
    FadeTo(colour, colourSet.fadeTime, locked || !gameObject->IsActiveSelf());
}

}  // namespace mirelane
