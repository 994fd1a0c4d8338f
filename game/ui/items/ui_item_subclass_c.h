#pragma once

#include "game/ui/items/ui_blinking_item.h"

namespace mirelane {

/// A tab, or another entry of which one stays chosen: a submit or a click marks it, until another item of its
/// group is chosen. The mark is its selected sprite and colour.
class UiItemSubclassC : public UiBlinkingItem {
public:
    /// The look in use. The prefab sets it, but for the normal sprite and colour, which are the image's.
    UiSpriteSet spriteSet;
    UiColourSet colourSet;
    /// If enabled, its look while its group doesn't have the keys.
    MenuLinkRecord normalLayout;

    bool IsChosen() const { return chosenMark; }
    /// Sets the mark or takes it away, without telling the menu handler.
    void MarkChosen(bool chosen);
    /// Chooses it as the player's submit does.
    void NavigateTo() { OnMenuSubmit(); }

    void HighlightWithEvent(bool on, const UiItemEventRecord& event);
    void Activate(const UiItemEventRecord& event);
    void Show(UiEventKind event) override;
    void StartBlink(const Ref<Sprite>& sprite) { Blink(sprite, currentSprite); }
    void ApplyColour(Color colour);
    void BuildLayouts();
    void UseLayout(bool alternate, bool apply, bool force);

    bool HandleEvent(const UiItemEventRecord& event) override;
    void SetInteractable(bool on) override;
    void SetStyle(bool alternate, bool apply, bool force) override { UseLayout(alternate, apply, force); }
    void OnMenuSelect() override { HighlightWithEvent(true, OwnEvent(UiEventKind::Select)); }
    void OnMenuDeselect() override { UnhighlightWithEvent(OwnEvent(UiEventKind::Deselect)); }
    void OnMenuSubmit() override { Activate(OwnEvent(UiEventKind::Submit)); }
    void OnMenuChoose(bool chosen) override;
    void ClearState(bool alsoUnchoose) override;

    void Initialise() override;
    void BindCanvas() override;
    static void Describe(Description& d);

private:
    /// What its state asks for; `plain` where that is nothing special.
    const Ref<Sprite>& SpriteOfState(bool lit, const Ref<Sprite>& plain) const;
    Color ColourOfState(bool lit, Color plain) const;
    void Rest(const Ref<Sprite>& sprite, Color colour);

    MenuLinkRecord highlightLayout;
    bool usesHighlightLayout = true;
    bool chosenMark = false;

    // What it shows while nothing happens to it.
    Ref<Sprite> currentSprite;
    Color currentColour;
};

}  // namespace mirelane
