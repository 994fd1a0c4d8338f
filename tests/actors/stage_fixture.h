/*
 * Builds a stage for the actor tests: a dispatcher with its driver, a GameMain with a root for the
 * actors, and the registry from the content bundle. A test adds an archive first, then puts actors
 * into slots and moves time on by frames. Save and Restore carry the whole stage through bytes.
 */
#pragma once

#include "engine/pictures/encode.h"
#include "engine/prefab/prefab.h"
#include "game/actors/indexed_object_registry.h"
#include "game/core/advance_controller.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_core.h"
#include "tests/resources/resource_fixture.h"
#include "tests/support/content_bundle.h"
#include "tests/support/dispatcher_driver.h"

namespace mirelane {

/// The stage of our content. The archive with the pictures is added by the test.
class StageTest : public ResourcesTest {
protected:
    StageTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
        Add<GameMain>([](GameMain& main) {
            main.indexedStrings = {"stage"};
            main.objectRoot = &GameObject::New("root");
        });
        registry = Instantiate(OpenContentBundle("stage")->Load<GameObject>("stage"))
                       .GetComponent<IndexedObjectRegistry>();
    }

    /// Two plain pictures: `wide`, 40 x 20, and `tall`, 20 x 40.
    PackedArchive PlainPictures() const {
        return WriteArchive(
            "stage", {{"wide", PictureBundle("wide", 40, 20)}, {"tall", PictureBundle("tall", 20, 40)}});
    }
    static Bytes PictureBundle(const std::string& name, int width, int height) {
        const Bytes png = EncodePng(Picture::Filled(width, height, {200, 100, 50, 255}));
        return WriteZip(std::vector<ZipEntry>{{name + ".png", png}});
    }

    /// A frame of the story.
    void Frame(float dt = 0.1f) {
        // The registry is stepped by hand, before the rest of the scene.
        registry->Step(dt);
        registry->LateStep();
        Step(1, dt);
    }
    /// Puts an actor on the stage and waits until it could appear.
    Ref<SceneObject> Place(int slot, const std::string& picture, DisplayKind kind = DisplayKind::Image,
                           bool carry = false) {
        EXPECT_TRUE(IndexedObjectRegistry::ReplaceAt(slot, kind, picture, carry));
        // Polls for at least two seconds before the check below fails. The frames have length 0,
        // so that waiting moves no animation.
        for (int i = 0; i < 2000 && !IndexedObjectRegistry::IsActive(slot); ++i) {
            Frame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(IndexedObjectRegistry::IsActive(slot));
        return IndexedObjectRegistry::GetAt(slot)->object;
    }
    Ref<SceneObject> Show(int slot, const std::string& picture, DisplayKind kind = DisplayKind::Image,
                          bool carry = false) {
        const auto object = Place(slot, picture, kind, carry);
        // Reveals everyone who is waiting, not just the actor in this slot.
        IndexedObjectRegistry::Reveal(-1);
        Frame(0);
        return object;
    }
    Bytes Save() {
        ByteStreamWriter writer(1 << 16);
        registry->WriteState(writer);
        return {writer.Written().begin(), writer.Written().end()};
    }
    void Restore(const Bytes& saved) {
        // The actors from before are gone after this; a test has to fetch the restored ones from
        // the registry again.
        IndexedObjectRegistry::ClearAll();
        ByteStreamReader reader(saved);
        registry->ReadState(reader);
        // Bytes left over would mean that reading and writing disagree about the layout.
        EXPECT_EQ(reader.Remaining(), 0u);
    }
    /// For what only a running core can tell.
    void AddCore() {
        scene = Owned<GameObject>(&GameObject::NewAsleep("scene"));
        scene->AddComponent<AdvanceController>();
        scene->AddComponent<GameStateController>();
        // Asleep until the prefab and the ids are set, since the core may need them when it enters
        // the scene.
        GameObject& object = GameObject::NewAsleep("core");
        auto& core = object.AddComponent<SystemCore>();
        core.scenePrefab = scene;
        core.threadIds = {1024};
        object.EnterScene();
    }

    Ref<IndexedObjectRegistry> registry;

private:
    Owned<GameObject> scene;
};

}  // namespace mirelane
