#pragma once

#include "game/core/setting_keys.h"
#include "game/screens/common/fade_page.h"

namespace mirelane {

class OptionsMenuScreen;
class ParameterStore;

/// Where Up and Down lead from each tab while a page is shown; a page keeps them as its `entryTexts`.
using TabNavigationTargets = EntryLinks;

/// A page of the options. Whatever the player sets on it goes into the working store of its menu.
class OptionsPage : public FadePage {
public:
    /// In spite of its name it is the last item, below all settings, and asks whether to reset the page.
    Ref<UiButtonItem> firstItem;
    /// The place of the tab that shows it; each kind of page has a usual one.
    int tabIndex = 0;

    /// The frame's work; overrides begin with this, which runs the fade.
    virtual void UpdatePage(float deltaTime) { FadePage::Tick(deltaTime); }
    /// Gives the keys to one of its items. Null: they have gone back to the tabs.
    virtual void SetFocusItem(const Ref<UiMenuItem>& item);
    void ClearItemFocus() { SetItemLinks(false); }
    /// Its controls show what is set.
    virtual void RefreshAll() {}
    virtual void Show(float seconds) { FadePage::StartFadeIn(seconds); }
    virtual void Hide(float seconds) { FadePage::StartFadeOut(seconds); }
    virtual void WireTabNavigation() { PushEntryTexts(); }
    virtual void ResetToDefaults() = 0;
    virtual void PressFirstItem(UiEventKind code);

    /// Without a game all of them are empty.
    static const SettingKeys& Keys();

    // What any screen of tabs tells its pages.
    void Tick(float deltaTime) final;
    void SetCurrentItem(const Ref<UiMenuItem>& item) final { SetFocusItem(item); }
    void StartFadeIn(float seconds) final { Show(seconds); }
    void StartFadeOut(float seconds) final { Hide(seconds); }
    void OnActivate() override;

    void Awake() override;
    /// Its first item leads down to its tab, and the tabs up to that.
    void Start() override;
    static void Describe(Description& d);

protected:
    /// None of its settings is marked as the player's place any more.
    virtual void HideMarkers() = 0;
    /// The player has turned to one of its items.
    void TurnTo(const UiButtonItem& item);
    /// Null when the menu has too few tabs.
    Ref<UiMenuItem> TabItem() const;

    ParameterStore& Store() const;

    Ref<OptionsMenuScreen> menu;  // its owner
};

}  // namespace mirelane
