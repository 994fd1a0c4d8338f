/*
 * Opens the lane's windows and starts scenes so that a window follows when they end: PlayScene
 * hands the story an AfterScene callback, which calls Open.
 */
#include "game/screens/days/lane_windows.h"

#include <string>
#include <utility>

#include "game/core/scene/ui_screen_d.h"
#include "game/core/system_api.h"
#include "game/message/history/entry_store.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/system_manager.h"
#include "game/screens/common/menu_windows.h"

namespace mirelane::LaneWindows {

Ref<UiPage> Open(std::string_view window, WindowRegistry::Callback built) {
    return WindowRegistry::Open(window, menuSortOrder, std::move(built));
}

WindowRegistry::Callback AfterScene(std::string_view windowAfter, WindowRegistry::Callback built) {
    // Owns its copy of the name, since the callback runs long after the caller's view may have
    // gone.
    return [window = std::string(windowAfter), built = std::move(built)](GameObject& story) {
        const auto hook = UiScreenD::HookOf(story);
        if (!hook->GetStayClosed()) Open(window, built);
        // Reset after it has been read, so that leaving one scene early doesn't keep the window
        // closed after the next.
        hook->SetStayClosed(false);
        With<SystemManager>(&SystemManager::SaveOrTell);  // what the scene has booked
    };
}

void PlayScene(std::string_view scene, std::string_view windowAfter, WindowRegistry::Callback built) {
    EntryStore::Initialise();  // nobody goes back from one story into another
    SystemApi::OpenWindowAsync(std::string(scene), "", AfterScene(windowAfter, std::move(built)));
    SystemApi::ResetState();
    SaveApi::ResetPending();
}

}  // namespace mirelane::LaneWindows
