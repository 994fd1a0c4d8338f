#pragma once

#include "game/ui/items/ui_blinking_item.h"

namespace mirelane {

/// A toggle: a pointer that goes down on it, or a submit, turns it on or off. It has a look for each state,
/// and another pair while its group has the keys.
class UiLayoutMenuItem : public UiBlinkingItem {
public:
    /// The looks while its group has the keys. Without a normal sprite they take the image's.
    MenuLinkRecord onAltLayout, offAltLayout;
    /// The looks otherwise. Unless enabled they are the two above, which also fill their gaps.
    MenuLinkRecord onLayout, offLayout;

    bool IsOn() const { return onState; }
    void TurnOn() { Turn(true); }
    void TurnOff() { Turn(false); }
    void Toggle() { Turn(!onState); }
    /// Turns it on or off without a blink or a change of colour.
    void SetOnImmediate(bool on);

    // These ignore a record that isn't enabled.
    void SetOnAltLayout(const MenuLinkRecord& layout) { Replace(onAltLayout, layout); }
    void SetOffAltLayout(const MenuLinkRecord& layout) { Replace(offAltLayout, layout); }
    void SetOnLayout(const MenuLinkRecord& layout) { Replace(onLayout, layout); }
    void SetOffLayout(const MenuLinkRecord& layout) { Replace(offLayout, layout); }
    void BuildLayouts();
    void SetVariant(bool alternate, bool apply, bool force);

    void HighlightWithEvent(bool on, const UiItemEventRecord& event);
    void Activate(const UiItemEventRecord& event);
    void Show(UiEventKind event) override;
    void StartBlink(const Ref<Sprite>& sprite);
    void ApplyColour(Color colour);

    bool HandleEvent(const UiItemEventRecord& event) override;
    void SetInteractable(bool on) override;
    void SetStyle(bool alternate, bool apply, bool force) override { SetVariant(alternate, apply, force); }
    void OnMenuSelect() override;
    void OnMenuDeselect() override;
    void OnMenuSubmit() override;
    void ClearState(bool alsoUnchoose) override;

    void Initialise() override;
    void BindCanvas() override;
    static void Describe(Description& d);

private:
    static void Replace(MenuLinkRecord& layout, const MenuLinkRecord& by) {
        if (by.enabled) layout = by;
    }
    void Turn(bool on);
    /// The layout of its state becomes the one in use.
    const MenuLinkRecord& PickLayout(bool alternate);
    const Ref<Sprite>& RestingSprite() const;

    const MenuLinkRecord* currentLayout = nullptr;
    bool onState = false;
    bool usesAltStyle = false;
};

}  // namespace mirelane
