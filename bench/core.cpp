/*
 * Assembles the game core by hand, runs a one-line scene until its script thread waits for input,
 * and then times the two update calls of GameMain alone. The minimal components below announce
 * themselves through static pointers of Story when they awake, and so take the places of the
 * message window and the resident assets. The order of setup matters: the managers come first,
 * then the page on whose content the scene is started, then the core, and the scene last.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/assets/files.h"
#include "engine/frame.h"
#include "engine/interface/canvas.h"
#include "engine/interface/raycaster.h"
#include "game/core/advance_controller.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/story/name_registry.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_core.h"
#include "game/foundation/game_time.h"
#include "game/platform/file_requests.h"
#include "game/resources/table_record_source.h"
#include "game/script/script_builtin.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"
#include "tools/scene_compiler/scene_compiler.h"

// What the game core takes of each frame while a story waits for the player, on a stage with much on it.
namespace {

using namespace mirelane;

// Marks the calling thread as waiting and gives up the rest of the frame. The setup runs frames
// until the InputWait flag of thread 0 shows.
struct WaitInput {
    static Flow Execute(ScriptArgs& args) {
        ThreadStateApi::SetWaiting(args.ThreadId(), true);
        return Flow::EndFrame;
    }
};
// The compiler takes this table and OpenPage registers its entry with the runtime, so both must
// know WaitInput by the same entry.
constexpr ScriptBuiltin builtins[] = {CodeBuiltin<WaitInput>(1000)};

class Messages final : public Component, public IStoryMessages {
public:
    // The runtime is used without a check, so it must exist before a page of messages is opened.
    void OpenPage() override { GameApi::GetRuntime()->Register(builtins[0]); }
    bool IsPageOpen() override { return true; }
    IStoryLine* CurrentLine() override { return nullptr; }
    void SelectFirstLine() override {}
    void HideWaitMarks() override {}
    void ShowAdvanceMode(bool, bool, float) override {}
    void Awake() override { Story::messages = this; }
};
// Claims that all is loaded and nothing is under way, so nobody has to wait for assets.
class Assets final : public Component, public IResidentAssets {
public:
    bool HasLoaded() override { return true; }
    bool IsUnderWay() override { return false; }
    void BeginLoad() override {}
    void Awake() override { Story::residentAssets = this; }
};
class Presses final : public Component, public IUiPressHandler {
    std::string GetCueName(int) override { return ""; }
};

// The object is in the scene before it gets its component, unlike those made with NewAsleep, which
// are filled first.
template <class T>
T& Add() {
    return GameObject::New("manager").AddComponent<T>();
}

// Takes the text through the compiler, a temporary file and the asynchronous loader. Only the
// first compiled script is written, so the text should hold a single scene.
Ref<TableRecordSource> LoadScene(std::string_view text) {
    SceneCompiler compiler({"en"}, builtins);
    compiler.Compile(text, "bench.scene");
    const std::string path = std::filesystem::temp_directory_path() / "mirelane-bench.scenes";
    Files::Write(path, compiler.scripts[0].second);
    auto* source = new TableRecordSource;
    // Loading ends in some later frame, so frames of zero length are run until the source is no
    // longer busy.
    source->LoadTableAsync(path);
    while (source->IsBusy()) RunFrame(0);
    return source;
}

void WaitForPlayer(benchmark::State& state) {
    for (int i = 0; i < 3000; ++i) GameObject::New("actor").AddComponent<Presses>();
    Add<UpdateDispatcher>();
    Add<GameTime>();
    Add<LoadingTaskTracker>();
    Add<Messages>();
    Add<Assets>();
    Add<NameRegistry>();
    GameMain& main = Add<GameMain>();

    // Kept asleep until both roots are set, so that the manager doesn't enter the scene without
    // them.
    GameObject& pages = GameObject::NewAsleep("pages");
    pages.AddComponent<Presses>();
    pages.AddComponent<WindowRegistry>();
    UiPageManager& manager = pages.AddComponent<UiPageManager>();
    manager.mainRoot = &GameObject::New("main", nullptr, GameObject::Kind::Rect);
    manager.altRoot = &GameObject::New("other");
    pages.EnterScene();
    const auto page = UiPageManager::OpenPage(0);

    // This object is never woken here, as the core takes it as its prefab.
    GameObject& scene = GameObject::NewAsleep("scene");
    scene.AddComponent<AdvanceController>();
    scene.AddComponent<GameStateController>();
    GameObject& object = GameObject::NewAsleep("core");
    SystemCore& core = object.AddComponent<SystemCore>();
    core.scenePrefab = &scene;
    core.threadIds = {0, 0, 0, 0, 0, 0, 0, 0};
    object.EnterScene();

    const auto frame = [&] {
        RunFrame(1.0f / 60);
        UpdateDispatcher::Instance()->RunUpdate();
        UpdateDispatcher::Instance()->RunLateUpdate();
    };
    for (int i = 0; i < 10; ++i) frame();
    // LoadScene is an argument, so its frames have all run before the scene starts.
    core.StartSceneFromSource(page->content, *LoadScene("scene main WaitInput()"), 0, 0);
    while (!ThreadStateApi::GetWaitFlag(0, ThreadStateApi::WaitFlag::InputWait)) frame();

    for (auto _ : state) {
        // Neither RunFrame nor the dispatcher is called in this loop, so engine work outside these
        // two calls is not counted.
        main.OnUpdate(6);
        main.OnLateUpdate(6);
    }
    EndGame();
}
BENCHMARK(WaitForPlayer)->Unit(benchmark::kMicrosecond);

}  // namespace
