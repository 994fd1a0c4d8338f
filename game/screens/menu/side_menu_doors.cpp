/*
 * Gives the side menu's further entries their actions and links all its entries into one column
 * for the keys. Start fetches the menu and the hotkey handler that the actions go through; Update
 * watches the handler and ends the menu once it has gone.
 */
#include "game/screens/menu/side_menu_doors.h"

#include "game/core/advance_api.h"
#include "game/screens/common/menu_windows.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {

static const Registered<SideMenuDoors> registeredSideMenuDoors;

void SideMenuDoors::Describe(Description& d) {
    d.Method("Save", &SideMenuDoors::Save);
    d.Method("Load", &SideMenuDoors::Load);
    d.Method("ShowLines", &SideMenuDoors::ShowLines);
    d.Method("OpenReading", &SideMenuDoors::OpenReading);
}

void SideMenuDoors::Start() {
    menu = RequireComponent<SideMenuScreen>(*this);
    hotkeys = MenuHotkeyHandler::Instance();
    std::vector<Ref<UiMenuItem>> column;
    for (const auto& entry : menu->Entries) column.push_back(entry->menuItem);
    LinkColumn(column);
}

void SideMenuDoors::Update() {
    // A save was loaded, and another story has taken the place of this one.
    if (!hotkeys && menu->IsIn(SideMenuScreen::Stage::Input)) menu->GoTo(SideMenuScreen::Stage::Closed);
}

void SideMenuDoors::ShowLines() {
    AdvanceApi::RequestBacklog(true);  // for when the story goes on
    menu->Close();
}

void SideMenuDoors::OpenReading() {
    // The cover follows only if the window opened, as with the windows that MenuHotkeyHandler
    // opens.
    if (WindowRegistry::Open("reading", menuSortOrder)) UiPageManager::FadeOut(-1);
}

}  // namespace mirelane
