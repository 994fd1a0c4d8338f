#pragma once

#include "game/ui/items/ui_blinking_item.h"

namespace mirelane {

/// An entry of lists and menus that shows its state itself: by the sprite of its image, its colour and an
/// animation. It has two such looks. Events change its state at once; how it looks then follows at the end of
/// the frame.
class UiThemedButton : public UiBlinkingItem {
public:
    /// Its normal sprite and colour are those of the image.
    MenuLinkRecord defaultTheme;
    /// Shown instead, as long as it is enabled and the group's style is the normal one.
    MenuLinkRecord customTheme;
    /// Being selected doesn't make it the current item of its group.
    bool keepsGroupCurrent = false;

    // A theme that isn't enabled is not taken. The look follows with the next change of style.
    void SetDefaultTheme(const MenuLinkRecord& theme);
    void SetCustomTheme(const MenuLinkRecord& theme);
    // For its owner: the mark and the look change at once; its group and its menu handler hear nothing.
    void Select(bool useDefault, bool force) { SetSelected(true, useDefault, force); }
    void Deselect(bool useDefault, bool force) { SetSelected(false, useDefault, force); }
    /// Goes over to one of its themes; `apply` shows the sprite at once, `force` does it all though the theme
    /// stays.
    void ApplyVisualState(bool useDefault, bool apply, bool force);

    // As if the player had; nothing while it isn't interactable.
    void SimulateSelect();
    void SimulateDeselect();
    void SimulateSubmit();
    /// It isn't selected any more, but goes on looking so. Nobody hears of it.
    void DropSelection();

    bool HandleEvent(const UiItemEventRecord& event) override;
    void SetInteractable(bool on) override;
    void SetStyle(bool alternate, bool apply, bool force) override {
        ApplyVisualState(alternate, apply, force);
    }
    void OnMenuSelect() override { SimulateSelect(); }
    void OnMenuDeselect() override { SimulateDeselect(); }
    void OnMenuSubmit() override { SimulateSubmit(); }
    void ClearState(bool) override { DropSelection(); }
    void Show(UiEventKind event) override;

    void ApplyPendingState() override;
    void ResetState() override;
    void Initialise() override;
    void BindCanvas() override;
    static void Describe(Description& d);

private:
    MenuLinkRecord& Theme() { return usesDefaultTheme ? defaultTheme : customTheme; }

    void MarkSelected();
    void SetSelected(bool selected, bool useDefault, bool force);
    void HandleSelect(const UiItemEventRecord& event);
    void HandleSubmit(const UiItemEventRecord& event);

    void SetRest(bool asSelected);
    void ShowRest(bool asSelected);
    void ApplyColour(Color colour);
    void Play(UiSpriteAnimator& next);

    bool usesDefaultTheme = true;
    bool deselectedByMenu = false;  // in this frame

    // What it shows while nothing happens to it.
    Ref<Sprite> restingSprite;
    Color restingColour;

    UiSpriteAnimator* animation = nullptr;  // the one that was played last
};

}  // namespace mirelane
