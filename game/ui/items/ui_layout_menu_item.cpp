/*
 * Runs a toggle whose look comes from one of four layouts, picked by onState and by whether the
 * alternate style is in use. PickLayout stores its choice in currentLayout, a pointer to one of
 * the object's own layouts, and the other methods read sprites and colours through it. The pointer
 * is null until the first pick, so code that can run earlier has to test it. PointerDown and a
 * submit flip onState before they raise their event, because Show picks by it.
 */
#include "game/ui/items/ui_layout_menu_item.h"

#include "game/animation/looks/view_component.h"

namespace mirelane {

static const Registered<UiLayoutMenuItem> registeredUiLayoutMenuItem;

void UiLayoutMenuItem::Describe(Description& d) {
    UiBlinkingItem::Describe(d);
    d.Field("onAltLayout", &UiLayoutMenuItem::onAltLayout);
    d.Field("offAltLayout", &UiLayoutMenuItem::offAltLayout);
    d.Field("onLayout", &UiLayoutMenuItem::onLayout);
    d.Field("offLayout", &UiLayoutMenuItem::offLayout);
    d.Field("onState", &UiLayoutMenuItem::onState);
}

void UiLayoutMenuItem::Initialise() {
    UiBlinkingItem::Initialise();
    // These two get their normal sprite first, because BuildLayouts then fills the gaps of the
    // other two from them.
    for (MenuLinkRecord* layout : {&onAltLayout, &offAltLayout})
        layout->sprites.normal = Either(layout->sprites.normal, image->sprite);
    BuildLayouts();
}

void UiLayoutMenuItem::BindCanvas() {
    UiBlinkingItem::BindCanvas();
    SetStyle(onState, true, true);
}

void UiLayoutMenuItem::BuildLayouts() {
    // A layout that isn't enabled needs no filling, since PickLayout passes over it.
    if (onLayout.enabled) FillGaps(onLayout.sprites, onAltLayout.Sprites());
    if (offLayout.enabled) FillGaps(offLayout.sprites, offAltLayout.Sprites());
}

const MenuLinkRecord& UiLayoutMenuItem::PickLayout(bool alternate) {
    const MenuLinkRecord& plain = onState ? onLayout : offLayout;
    // With onState set and no alternate style, an enabled onLayout is picked; if it isn't enabled,
    // or the alternate style is asked for, the result is onAltLayout. The off state works alike.
    // Only the pointer changes here, not usesAltStyle.
    currentLayout = plain.enabled && !alternate ? &plain : onState ? &onAltLayout : &offAltLayout;
    return *currentLayout;
}

// Needs a picked layout: currentLayout is used without a test.
const Ref<Sprite>& UiLayoutMenuItem::RestingSprite() const {
    const UiSpriteSet& sprites = currentLayout->Sprites();
    return highlighted ? Either(sprites.selected, sprites.normal) : sprites.normal;
}

void UiLayoutMenuItem::Turn(bool on) {
    onState = on;
    // Comes after onState, which it reads, and before StartBlink, which takes the sprite to end on
    // from the layout picked here.
    const MenuLinkRecord& layout = PickLayout(usesAltStyle);
    StopBlink();
    if (layout.Sprites().pressed)
        StartBlink(layout.Sprites().pressed);
    else
        image->sprite = layout.Sprites().normal;
    view->colour = layout.colours.pressed;
    ApplyColour(layout.colours.pressed);
}

void UiLayoutMenuItem::SetOnImmediate(bool on) {
    onState = on;
    StopBlink();  // it would end on the sprite of the state before
    image->sprite = PickLayout(usesAltStyle).Sprites().normal;
}

void UiLayoutMenuItem::SetVariant(bool alternate, bool apply, bool force) {
    if (alternate == usesAltStyle && !force) return;
    // Even without `apply` the layout in use changes, and the image follows at a later event. With
    // it, only the sprite changes at once, not the colour.
    const MenuLinkRecord& layout = PickLayout(usesAltStyle = alternate);
    if (apply) image->sprite = layout.Sprites().normal;
}

void UiLayoutMenuItem::SetInteractable(bool on) {
    interactable = on;
    // Before the first pick there are no sprites or colours to take, so only the flag is kept.
    if (!currentLayout) return;
    const UiColourSet& colours = currentLayout->colours;
    image->sprite =
        on ? RestingSprite() : Either(currentLayout->Sprites().disabled, currentLayout->Sprites().normal);
    EndBlinkOn(image->sprite);
    ApplyColour(!on ? colours.disabled : highlighted ? colours.selected : colours.normal);
}

bool UiLayoutMenuItem::HandleEvent(const UiItemEventRecord& event) {
    if (!Takes(event)) return false;
    switch (event.kind) {
        case UiEventKind::PointerEnter:
            hovered = true;
            // Returning true from within the switch takes the event but skips Notify at the end.
            // Leaving the switch by break leads there.
            if (pressed || (highlighted && !reselectOnEnter)) return true;
            Raise(event.kind);
            PressIfEnabled(PressCode::Entered);
            break;
        case UiEventKind::PointerExit:
            hovered = false;
            if (pressed) return true;
            StopBlink();
            Raise(event.kind);
            PressIfEnabled(PressCode::Left);
            break;
        case UiEventKind::PointerDown:
            pressed = true;
            SetHighlighted(true);
            // The state flips as the pointer goes down and not again at the release or the click,
            // so a tap changes it once.
            onState = !onState;
            Raise(event.kind);
            PressIfEnabled(PressCode::Pressed);
            break;
        case UiEventKind::PointerUp:
            pressed = false;
            Raise(event.kind);
            // The release is shown in any case, but without the highlight neither its press code
            // nor the handler follows.
            if (!highlighted) return true;
            PressIfEnabled(PressCode::Released);
            break;
        case UiEventKind::Click:
            if (pressed) return true;
            PressIfEnabled(PressCode::Clicked);
            break;
        case UiEventKind::Drag:
            if (!pressed) return true;
            pointerPosition = event.pointer.position;
            break;
        case UiEventKind::Select: HighlightWithEvent(AcceptsPointerButton(event.pointer), event); return true;
        case UiEventKind::Deselect: OnDeselected(event); return true;
        case UiEventKind::Submit: Activate(event); return true;
        default: return false;
    }
    Notify(event);
    return true;
}

void UiLayoutMenuItem::HighlightWithEvent(bool on, const UiItemEventRecord& event) {
    // A pressed item takes the new highlight too; only the code, the look and the notice are left
    // out.
    SetHighlighted(on);
    if (pressed) return;
    PressIfEnabled(PressCode::Selected);
    StopBlink();
    Raise(UiEventKind::Select);
    Notify(event);
}

void UiLayoutMenuItem::Activate(const UiItemEventRecord& event) {
    if (pressed) return;
    onState = !onState;
    Raise(UiEventKind::Submit);
    PressSubmitted();
    Notify(event);
}

// Calls from the menu don't pass the test in HandleEvent, so this one and the next two check
// interactable themselves.
void UiLayoutMenuItem::OnMenuSelect() {
    if (interactable) HighlightWithEvent(true, OwnEvent(UiEventKind::Select));
}

void UiLayoutMenuItem::OnMenuDeselect() {
    if (interactable) UnhighlightWithEvent(OwnEvent(UiEventKind::Deselect));
}

void UiLayoutMenuItem::OnMenuSubmit() {
    if (interactable) Activate(OwnEvent(UiEventKind::Submit));
}

void UiLayoutMenuItem::ClearState(bool) {
    if (!interactable) return;
    // Clearing takes the highlight and the alternate style away but keeps onState, whatever the
    // argument. An item that isn't interactable keeps all of them.
    highlighted = usesAltStyle = false;
    StopBlink();
    Raise(UiEventKind::Clear);
}

void UiLayoutMenuItem::Show(UiEventKind event) {
    using enum UiEventKind;
    // This test and the next depend on the order of the values in UiEventKind: moving one there
    // can change which events show something and which pick a layout anew.
    if (event == None || event > Submit) return;
    // From the release on, too: a quick tap shows nothing else of the state that it has changed.
    if (event >= Clear || !currentLayout) PickLayout(usesAltStyle && event != Clear);
    const UiSpriteSet& sprites = currentLayout->Sprites();
    const UiColourSet& colours = currentLayout->colours;
    const auto show = [this](const Ref<Sprite>& sprite, Color colour) {
        // Without a sprite the image keeps the one it has. That matters for PointerEnter and
        // Select, which pass theirs without a substitute and may change only the colour.
        if (sprite) image->sprite = sprite;
        ApplyColour(colour);
    };
    switch (event) {
        case PointerEnter: return show(sprites.highlighted, colours.highlighted);
        case Select: return show(sprites.selected, colours.selected);
        case Clear: return show(Either(sprites.selected, sprites.normal), colours.selected);
        case PointerDown: return show(Either(sprites.pressed, sprites.normal), colours.pressed);
        case Submit:
            StartBlink(Either(sprites.pressed, sprites.normal));
            // The pressed colour is put in place first, so that a fade to the selected colour
            // starts from it.
            view->colour = colours.pressed;
            return ApplyColour(colours.selected);
        default: return show(sprites.normal, colours.normal);
    }
}

// May be called before a layout is in use, and then picks one. While locked it ends any blink and
// shows the resting sprite instead.
void UiLayoutMenuItem::StartBlink(const Ref<Sprite>& sprite) {
    if (!currentLayout) PickLayout(usesAltStyle);
    if (!locked) return Blink(sprite, RestingSprite());
    StopBlink();
    image->sprite = RestingSprite();
}

void UiLayoutMenuItem::ApplyColour(Color colour) {
    FadeTo(colour, currentLayout ? currentLayout->colours.fadeTime : 0, locked || !currentLayout);
}

}  // namespace mirelane
