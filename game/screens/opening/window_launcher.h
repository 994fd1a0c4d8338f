#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Stands in the scene, and opens the game's first window. Of each window that can't be built it tells the
/// player, and it ends the game when that leaves nothing to come back to.
class WindowLauncher final : public Component {
public:
    static void OpenWindowAndRefreshTitle();
    static Task<> OpenWindowWhenReadyAsync();
    /// For a window that there is no game without: one that nobody knows counts as one that can't be built.
    static void OpenOrGiveUp(std::string_view window);
    /// No scene is on its way, and the bundles are there.
    static bool IsReadyToOpen();

    void Start() override;

private:
    Task<> Launch();
    Task<> GiveWay();
    Task<> TellOfLostSettings();
    Task<> TellAtStart(std::string textKey);
    Task<> TellOfFailure(int sortOrder);

    bool tellsOfFailure = false;
};

}  // namespace mirelane
