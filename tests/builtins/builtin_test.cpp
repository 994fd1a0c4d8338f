/*
 * Runs short script statements on a game without a screen and collects in one string what they
 * note. Begin compiles the statements and starts them as a new story. RunOn then moves engine,
 * waits and threads on frame by frame and takes the notes, and Run does both for a single frame.
 */
#include "tests/builtins/builtin_test.h"

#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "game/core/advance_controller.h"
#include "game/core/story/thread_state_api.h"
#include "game/script/builtins/builtin_table.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace mirelane {
namespace {

std::string notes;

// One space parts the notes, so Note(1) and Note(2) give "1 2".
void Write(std::string_view what) { notes += (notes.empty() ? "" : " ") + std::string(what); }

struct Note {
    static constexpr bool onlyReads = true;
    static void Execute(int value) { Write(ToText(value)); }
};
struct NoteFloat {
    static constexpr bool onlyReads = true;
    static void Execute(float value) { Write(ToText(value)); }
};
struct NoteText {
    static constexpr bool onlyReads = true;
    static void Execute(const std::string& value) { Write("'" + value + "'"); }
};

std::vector<ScriptBuiltin> WithNotes() {
    const auto game = BuiltinTable();
    std::vector<ScriptBuiltin> all(game.begin(), game.end());
    all.insert(all.end(),
               {StackBuiltin<Note>(1000), StackBuiltin<NoteFloat>(1001), StackBuiltin<NoteText>(1002)});
    return all;
}

Bytes Compile(const std::string& statements) {
    static const std::vector<ScriptBuiltin> builtins = WithNotes();
    SceneCompiler compiler({"en"}, builtins);
    // The statements become the body of one scene, whose script is then the first that the
    // compiler holds.
    compiler.Compile("scene test " + statements, "test.scene");
    return compiler.scripts.front().second;
}

}  // namespace

BuiltinTest::BuiltinTest() {
    // The string outlives each test, so what an earlier one left must go.
    notes.clear();
    scene = Owned(&GameObject::NewAsleep("scene"));
    scene->AddComponent<AdvanceController>();
    scene->AddComponent<GameStateController>();
    GameObject& object = GameObject::NewAsleep("core");
    core = &object.AddComponent<SystemCore>();
    core->scenePrefab = scene;
    core->threadIds = {4000, 4000};
    object.EnterScene();
    Instantiate(Ref<GameObject>(scene));
    Step();
}

void BuiltinTest::Begin(const std::string& statements) {
    With<GameStateController>(&GameStateController::ReleaseScript);
    With<GameStateController>(&GameStateController::NewGame, SystemCore::Instance()->threadIds,
                              Compile(statements), 0u);
    // Comes after NewGame, so that the runtime in place from then on knows the noting calls.
    for (const ScriptBuiltin& builtin : WithNotes()) GameApi::GetRuntime()->Register(builtin);
}

std::string BuiltinTest::TakeNotes() { return std::exchange(notes, {}); }

std::string BuiltinTest::Run(const std::string& statements) {
    Begin(statements);
    return RunOn();
}

std::string BuiltinTest::RunOn(int frames, float delta) {
    // Waits are counted down before the threads run, so a wait that ends in this frame lets its
    // thread go on in the same frame.
    while (frames-- > 0) {
        Step(1, delta);
        ThreadStateApi::UpdateWaits(delta);
        GameApi::GetRuntime()->Tick();
    }
    return TakeNotes();
}

}  // namespace mirelane
