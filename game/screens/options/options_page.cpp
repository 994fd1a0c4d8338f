/*
 * Ties a page of settings to the options menu that owns it. Waking finds that menu, starting links
 * the page's last item with the tabs, and activation refreshes the controls before it wires the
 * tabs. The working store is reached through the menu, so nothing here may touch a setting before
 * waking is done.
 */
#include "game/screens/options/options_page.h"

#include "game/core/game_main.h"
#include "game/screens/options/options_menu_screen.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {

void OptionsPage::Describe(Description& d) {
    FadePage::Describe(d);
    d.Field("firstItem", &OptionsPage::firstItem);
    d.Field("tabIndex", &OptionsPage::tabIndex);
}

void OptionsPage::Awake() {
    FadePage::Awake();
    menu = Require(owner.As<OptionsMenuScreen>(), *this, "owner");
    Require(firstItem, *this, "firstItem");
}

void OptionsPage::Start() {
    CollectMenuItems();
    Lead(*firstItem->menuItem, InputButton::Down, TabItem());
    // One link for each entry of the menu, all to the same item. Links that are there already are
    // kept.
    if (entryTexts.up.empty()) entryTexts.up.assign(menu->entries.size(), firstItem->menuItem);
    HideMarkers();
}

void OptionsPage::Tick(float deltaTime) {
    if (IsRunning()) UpdatePage(deltaTime);
}

void OptionsPage::OnActivate() {
    RefreshAll();
    WireTabNavigation();
}

void OptionsPage::SetFocusItem(const Ref<UiMenuItem>& item) {
    if (!item) HideMarkers();
    FadePage::SetCurrentItem(item);
}

void OptionsPage::TurnTo(const UiButtonItem& item) {
    item.menuItem->Select();
    menu->SetTabsActive(false);
}

void OptionsPage::PressFirstItem(UiEventKind code) {
    if (IsApproach(code)) {
        HideMarkers();
        TurnTo(*firstItem);
    }
    if (IsConfirm(code)) menu->RequestResetDialog();
}

Ref<UiMenuItem> OptionsPage::TabItem() const {
    const auto tab = menu->GetTab(tabIndex);
    return tab ? tab->menuItem : nullptr;
}

ParameterStore& OptionsPage::Store() const { return *menu->workingStore; }

const SettingKeys& OptionsPage::Keys() {
    static const SettingKeys none;
    // The static empty set lets callers hold a reference even when there is no store to ask.
    const SettingKeys* keys = GameMain::GetConfigStore();
    return keys ? *keys : none;
}

}  // namespace mirelane
