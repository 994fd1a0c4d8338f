#pragma once

#include "engine/interface/canvas.h"
#include "engine/interface/image.h"
#include "engine/interface/raycaster.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/dispatcher_driver.h"
#include "tests/support/engine_test.h"

namespace mirelane {

/// Names the sound of each press after its code, and writes down what is played.
class TestSounds final : public Component, public IUiPressHandler, public IUiSoundPlayer {
public:
    std::string GetCueName(int code) override { return code > 0 ? "cue " + std::to_string(code) : ""; }
    void PlayCue(const std::string& name) override { played.push_back(name); }

    std::vector<std::string> played;
};

/// A button that writes down its events, and takes them.
class TestItem : public UiButtonItem {
public:
    bool HandleEvent(const UiItemEventRecord& event) override {
        events.push_back(event.kind);
        return true;
    }
    std::vector<UiEventKind> events;
};

/// A screen: counts the frames in which it works.
class TestGroup : public UiItemGroup {
public:
    void NotifyAllItems() override {
        UiItemGroup::NotifyAllItems();
        if (IsIdle()) ++steps;
    }
    void OnPageChange(UiPageChange change) override { changes.push_back(change); }

    int steps = 0;
    std::vector<UiPageChange> changes;
};

/// The page manager with all that it needs, and prefabs to open pages with.
class UiTest : public EngineTest {
protected:
    UiTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
        auto& canvas = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
        canvas.AddComponent<Canvas>();
        raycaster = &canvas.AddComponent<Raycaster>();

        GameObject& object = GameObject::NewAsleep("pages");
        sounds = &object.AddComponent<TestSounds>();
        registry = &object.AddComponent<WindowRegistry>();
        manager = &object.AddComponent<UiPageManager>();
        manager->mainRoot = &GameObject::New("main", &canvas.GetTransform(), GameObject::Kind::Rect);
        manager->altRoot = &GameObject::New("other");
        manager->canvasObjects = {&canvas};
        object.EnterScene();
        Step(5);  // the manager's own first page settles
    }

    /// A prefab with a picture and one item.
    template <class Group = TestGroup>
    Group& Prefab(std::string name = "screen") {
        GameObject& object = GameObject::NewAsleep(std::move(name), GameObject::Kind::Rect);
        prefabs.emplace_back(&object);
        object.AddComponent<Image>();
        GameObject& item = GameObject::New("item", &object.GetTransform(), GameObject::Kind::Rect);
        item.AddComponent<Image>();
        item.AddComponent<TestItem>();
        return object.AddComponent<Group>();
    }

    static UiPageOptions Showing(const UiItemGroup& prefab) {
        UiPageOptions options;
        options.prefab = prefab.gameObject;
        return options;
    }
    /// Opens a page and lets it settle.
    Ref<UiPage> Opened(int sortOrder, const UiItemGroup& prefab) {
        const auto page = UiPageManager::OpenPage(sortOrder, Showing(prefab));
        Step(5);
        UiPageManager::SetMenuInputEnabled(true);
        return page;
    }
    template <class Group = TestGroup>
    static Group& Content(const Ref<UiPage>& page) {
        return dynamic_cast<Group&>(*page->content);
    }

    Ref<Raycaster> raycaster;
    Ref<TestSounds> sounds;
    Ref<WindowRegistry> registry;
    Ref<UiPageManager> manager;

private:
    std::vector<Owned<GameObject>> prefabs;
};

}  // namespace mirelane
