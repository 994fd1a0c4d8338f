#pragma once

#include <optional>
#include <vector>

#include "game/screens/common/option_list.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/ui_fade_helper.h"

namespace mirelane {

/// One of the pages behind a screen's tabs. It needs a view, which fades it, and a menu item group beside it.
/// Nothing is seen of it until its screen shows it.
class FadePage : public MenuScreen {
public:
    /// Where the keys go from the screen's tabs while this page is shown.
    EntryLinks entryTexts;

    /// The nearest one above, unless the prefab names one.
    Ref<OptionList> owner;
    Ref<UiMenuItemGroup> menuGroup;
    Ref<ViewComponent> view;
    /// The active items below the page, as it started.
    std::vector<Ref<UiMenuItem>> menuItems;
    /// Its screen waits as long as this is set. A fade sets it, and its end clears it.
    bool running = false;

    void SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }
    /// Gives the keys to one of its items. Null: they have gone back to the tabs.
    virtual void SetCurrentItem(const Ref<UiMenuItem>& item);
    /// Without them its items don't hear the keys: the screen is being left.
    void SetItemLinks(bool on);
    void CollectMenuItems() { menuItems = FindAllBelow<UiMenuItem>(); }
    void PushEntryTexts() { owner->SetEntryTexts(entryTexts); }

    virtual void StartFadeOut(float seconds) { Begin(UiFadeHelper::StartFade(seconds)); }
    /// Also leads the tabs to this page.
    virtual void StartFadeIn(float seconds);

    // What its screen tells it.
    /// It has just become the page that is seen.
    virtual void OnShow() {}
    /// It may take input now.
    virtual void OnActivate() {}
    /// The back button, while the screen's `panelMode` is off.
    virtual void OnCloseRequest() {}

    /// Runs the fade; overrides call it.
    void Tick(float deltaTime) override;
    void Awake() override;
    /// Its screen is there already, and says when menu input is on.
    void OnEnable() override {}
    void Start() override { CollectMenuItems(); }
    static void Describe(Description& d);

protected:
    /// Finds the owner as the page wakes up. A page whose screen has no tabs does without.
    virtual void BindOwner();
    void Begin(const ValueAnimation& newFade);
    bool IsFading() const { return fade.has_value(); }
    /// Its screen need wait no longer, and the menus have their input back.
    template <class Stage>
    void RestIn(Stage last) {
        UiPageManager::SetMenuInputEnabled(true);
        running = false;
        GoTo(last);
    }
    /// The player has turned to one of its items: the keys leave the tabs for that.
    void TakeKeys(const UiButtonItem& item);

private:
    std::optional<ValueAnimation> fade;
};

}  // namespace mirelane
