#pragma once

#include "engine/scene/component.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Stands in the scene, and opens the game's first window.
class WindowLauncher final : public Component {
public:
    static void OpenWindowAndRefreshTitle();
    static Task<> OpenWindowWhenReadyAsync();
    /// No scene is on its way, and the bundles are there.
    static bool IsReadyToOpen();

    void Start() override { Launch(); }

private:
    Task<> Launch();
};

}  // namespace mirelane
