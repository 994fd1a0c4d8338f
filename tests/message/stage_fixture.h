/*
 * Sets up the objects that tests of messages need around them, on top of what UiTest brings. The
 * constructor builds the managers in a fixed order and ends by preparing the history. OpenWindows
 * then loads fonts and windows from their bundles and steps frames until the page is open, while
 * Speak puts a SystemManager in place of the frame driver. Code under test reaches the sound
 * through Story::sound, which TestVoices sets to itself when it awakes.
 */
#pragma once

#include "engine/app/plugin.h"
#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/base/paths.h"
#include "engine/prefab/prefab.h"
#include "game/core/advance_controller.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_core.h"
#include "game/message/history/entry_store.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/message_window_item.h"
#include "game/message/window/object_display_manager.h"
#include "game/platform/system_manager.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {

// Answers for the story's sound with what a test has put into its two fields. One flag answers for
// whatever voice number is asked about.
class TestVoices final : public Component, public IStorySound {
public:
    std::vector<std::string> played;

    bool IsAnyPlaying() override { return false; }
    bool IsVoicePlaying(std::int32_t) override { return playing; }
    void StopVoices() override {}
    void SilenceSeAndVoices() override {}
    void ClearVoices() override {}
    void ClearSe(bool) override {}
    // The exchange leaves the list empty, so names are handed over once and a second call gives
    // none.
    std::vector<std::string> TakeVoiceHistory() override { return std::exchange(played, {}); }
    void Awake() override { Story::sound = this; }

    bool playing = false;
};

/// The managers around a story, though none runs.
class StageTest : public UiTest {
protected:
    StageTest() {
        main = &Add<GameMain>();
        advance = &Add<AdvanceController>();
        voices = &Add<TestVoices>();
        scenePrefab = Owned(&GameObject::NewAsleep("scene"));
        scenePrefab->AddComponent<GameStateController>();
        // The core is made asleep so that its prefab and thread list are filled in before the
        // object enters the scene.
        GameObject& object = GameObject::NewAsleep("core");
        core = &object.AddComponent<SystemCore>();
        core->scenePrefab = scenePrefab;
        core->threadIds = {0};
        object.EnterScene();
        history = &Add<EntryStore>();
        history->Prepare();
    }

    template <class T>
    static T& Add() {
        return GameObject::New(std::string(TypeOf<T>().name)).AddComponent<T>();
    }

    /// Opens the page with the game's own windows. None is shown yet.
    MessageWindowItem& OpenWindows() {
        const auto open = [](std::string_view name) {
            return Bundle::Open(JoinPath(Files::ContentFolder(), std::string(name) + ".bundle"));
        };
        // Both bundles stay in members, so a second call opens neither again. Likewise the windows
        // are instantiated only while no ObjectDisplayManager exists.
        if (!fonts) fonts = open("fonts");
        if (!windows) windows = open("message");
        if (!ObjectDisplayManager::HasInstance()) Instantiate(windows->Load<GameObject>("messages"));
        Story::messages->OpenPage();
        // The wait is bounded: after ten frames the code goes on even if the page has not reported
        // itself open.
        for (int i = 0; i < 10 && !Story::messages->IsPageOpen(); ++i) Step();
        Step(2);
        ObjectDisplayManager::SetCurrentIndex(0);
        // The cast is to a reference, so an item of another type throws std::bad_cast here instead
        // of giving the test a null.
        return dynamic_cast<MessageWindowItem&>(*ObjectDisplayManager::GetCurrentItem());
    }

    /// Without this it is Japanese.
    void Speak(GameLanguage language) {
        system = Owned(&GameObject::NewAsleep("texts"));
        system->AddComponent<TestTexts>();
        GameObject& object = *UpdateDispatcher::Instance()->gameObject;
        Destroy(Scene::Find("driver"));  // the manager drives the frame itself
        // The object sleeps while the manager is added and gets its two fields, and is woken only
        // then. The language is set last, when the manager is active.
        object.SetActive(false);
        auto& systemManager = object.AddComponent<SystemManager>();
        systemManager.pageManager = manager;
        systemManager.systemPrefab = system;
        object.SetActive(true);
        SystemManager::SetLanguageIndex(static_cast<std::int32_t>(language));
    }

    Ref<GameMain> main;
    Ref<AdvanceController> advance;
    Ref<TestVoices> voices;
    Ref<SystemCore> core;
    Ref<EntryStore> history;
    Ref<Bundle> fonts, windows;

private:
    struct TestTexts : Component, IAsyncProgress {
        // No name has a text here: -1 is the answer to each.
        std::int32_t FindTextId(std::string_view) override { return -1; }
    };

    // Members go in reverse order, so the plugin outlives the two owned objects below it.
    Plugin plugin{"vemo"};
    Owned<GameObject> system;
    Owned<GameObject> scenePrefab;
};

}  // namespace mirelane
