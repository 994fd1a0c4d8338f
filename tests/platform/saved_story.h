#pragma once

#include "game/core/advance_controller.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_core.h"
#include "game/message/history/entry_store.h"
#include "game/platform/saves/save_manager.h"

namespace mirelane {

/// A story as far as saves need one: it has a history, and a picture that the player sees.
class SavedStory {
public:
    /// Makes its managers, those of the saves among them.
    void AddManagers(GameObject& object) {
        scene = Owned(&GameObject::NewAsleep("scene"));
        scene->AddComponent<AdvanceController>();
        scene->AddComponent<GameStateController>();
        GameObject& coreObject = GameObject::NewAsleep("core");
        auto& core = coreObject.AddComponent<SystemCore>();
        core.scenePrefab = scene;
        core.threadIds = {0};
        coreObject.EnterScene();

        view = &GameObject::New("view", nullptr, GameObject::Kind::Rect).AddComponent<RawImage>();
        object.AddComponent<GameMain>().layerGraphics = {view};
        object.AddComponent<EntryStore>();
        object.AddComponent<NativeFileSystem>();
        object.AddComponent<SaveManager>();
    }
    static void StandAt(std::string text) {
        EntryStore::Instance()->Prepare();
        EntryStore::SetCurrentText(std::move(text));
        EntryStore::PushState(true);
    }

    Ref<RawImage> view;

private:
    Owned<GameObject> scene;
};

}  // namespace mirelane
