/*
 * Builds the scene that the platform tests share: one sleeping object carries the services for
 * saving, parameters, windows and pages next to the SystemManager, and wakes once they are wired
 * together. Boot may be called again after EndGame to play a restart, since the files in the
 * test's folder stay. StepUntil and FinishSaving wait for work that ends in a later frame.
 */
#pragma once

#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/interface/canvas.h"
#include "game/core/game_variables.h"
#include "game/foundation/parameters.h"
#include "game/platform/saves/platform_save_data.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/system_manager.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/folder_test.h"

namespace mirelane {

struct Silent : Component, IUiPressHandler {
    std::string GetCueName(int) override { return {}; }
};
struct Texts : Component, IAsyncProgress {
    std::int32_t FindTextId(std::string_view) override { return 0; }
};

/// The game's boot, as far as the platform goes, in a folder that outlives it.
class SystemTest : public FolderTest {
protected:
    SystemTest() {
        application = {};
        application.systemLanguage = 22;
    }
    ~SystemTest() override {
        EndGame();
        application = {};
        // These flags are static and would reach the next test: a quitAllowed left true would let
        // a quit through that TheWayOut expects to be refused.
        ProcessFlags::quitting = ProcessFlags::quitAllowed = ProcessFlags::borderless = false;
        SteamPlatformManager::ResetStatics();
    }

    SystemManager& Boot() {
        texts = Owned(&GameObject::NewAsleep("texts"));
        texts->AddComponent<Texts>();
        GameObject& canvas = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
        canvas.AddComponent<Canvas>();
        GameObject& object = GameObject::NewAsleep("system");
        object.AddComponent<PlatformSaveData>();
        object.AddComponent<ParameterService>();
        object.AddComponent<SystemDataSaver>();
        object.AddComponent<Silent>();
        object.AddComponent<WindowRegistry>();
        auto& manager = object.AddComponent<SystemManager>();
        auto& pages = object.AddComponent<UiPageManager>();
        pages.mainRoot = pages.altRoot = &canvas;
        pages.canvasObjects = {&canvas};
        manager.pageManager = &pages;
        manager.systemPrefab = texts;
        manager.windowTitles = {"日本語", "English"};
        AddManagers(object);
        // Entering comes last, so that components from AddManagers wake together with the others
        // and find the fields above set.
        object.EnterScene();
        Step();
        return manager;
    }
    /// What else a test needs in its scene.
    virtual void AddManagers(GameObject&) {}

    void StepUntil(const std::function<bool()>& condition) {
        // Gives up after 5000 steps, at least five seconds with the sleeps, and then fails below
        // instead of hanging.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(condition());
    }
    void FinishSaving() {
        // Both have to be idle, the saver and the file layer beneath it.
        StepUntil([] { return !SystemDataSaver::IsBusy() && !PlatformSaveData::IsBusy(); });
    }

    Plugin plugin{"vemo"};
    Owned<GameObject> texts;
    GameVariables variables;
};

}  // namespace mirelane
