#pragma once

#include <string_view>

#include "engine/scene/component.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Stands in the scene, and opens the game's first window.
class WindowLauncher final : public Component {
public:
    static void OpenWindowAndRefreshTitle();
    static Task<> OpenWindowWhenReadyAsync();
    /// For a window that there is no game without: if it can't be built, the player is told, and the game
    /// ends.
    static Task<> OpenOrGiveUp(std::string_view window);
    /// No scene is on its way, and the bundles are there.
    static bool IsReadyToOpen();

    void Start() override { Launch(); }

private:
    Task<> Launch();
};

}  // namespace mirelane
