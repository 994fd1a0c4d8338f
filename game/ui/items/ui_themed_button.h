#pragma once

#include <algorithm>

#include "game/ui/items/menu_link_record.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// An entry of lists and menus that shows its state itself: by the sprite of its image, its colour and an
/// animation. It has two such looks. Events change its state at once; how it looks then follows at the end of
/// the frame.
class UiThemedButton : public UiButtonItem {
public:
    /// Its normal sprite and colour are those of the image.
    MenuLinkRecord defaultTheme;
    /// Shown instead, as long as it is enabled and the group's style is the normal one.
    MenuLinkRecord customTheme;
    /// Whether a pointer lights it up that is selected anyway.
    bool highlightWhenSelected = false;
    /// Being selected doesn't make it the current item of its group.
    bool keepsGroupCurrent = false;

    // A theme that isn't enabled is not taken. The look follows with the next change of style.
    void SetDefaultTheme(const MenuLinkRecord& theme);
    void SetCustomTheme(const MenuLinkRecord& theme);
    // For its owner: the mark and the look change at once; its group and its menu handler hear nothing.
    void Select(bool useDefault, bool force) { SetSelected(true, useDefault, force); }
    void Deselect(bool useDefault, bool force) { SetSelected(false, useDefault, force); }
    void SimulateSubmit() { OnMenuSubmit(); }

    bool HandleEvent(const UiItemEventRecord& event) override;
    void SetInteractable(bool on) override;
    /// The alternate style is the default theme.
    void SetStyle(bool alternate, bool apply, bool force) override;
    void OnMenuSelect() override;
    void OnMenuDeselect() override;
    void OnMenuSubmit() override;
    void ClearState(bool alsoUnchoose) override;

    void ApplyPendingState() override;
    void ResetState() override;
    void Initialise() override;
    void BindCanvas() override;
    static void Describe(Description& d);

private:
    MenuLinkRecord& Theme() { return usesDefaultTheme ? defaultTheme : customTheme; }

    void Notify(const UiItemEventRecord& event) const;
    /// Has the look follow at the end of the frame.
    void Pend(UiEventKind event) { pendingEvent = std::max(pendingEvent, event); }
    void MarkSelected();
    void SetSelected(bool selected, bool useDefault, bool force);
    void HandleSelect(const UiItemEventRecord& event);
    void HandleDeselect(const UiItemEventRecord& event);
    void HandleSubmit(const UiItemEventRecord& event);

    void Show(UiEventKind event);
    void SetRest(bool asSelected);
    void ShowRest(bool asSelected);
    void FadeTo(Color colour);
    void Play(UiSpriteAnimator& next);

    Ref<Image> image;
    bool usesDefaultTheme = true;
    bool deselectedByMenu = false;  // in this frame

    // What it shows while nothing happens to it.
    Ref<Sprite> restingSprite;
    Color restingColour;

    UiSpriteAnimator* animation = nullptr;  // the one that was played last
    float flashLeft = 0;                    // seconds in which it still looks pressed after a submit
};

}  // namespace mirelane
