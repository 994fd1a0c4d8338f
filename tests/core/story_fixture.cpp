/*
 * Builds the world that the story tests run in. Write compiles the source with the builtins below
 * and stores the result where the core loads its scenes. OpenPage registers the same table with
 * the runtime, so that both sides agree on the number of a command. Notes reach the test through a
 * pointer that the constructor sets.
 */
#include "tests/core/story_fixture.h"

#include <unistd.h>

#include <filesystem>

#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "engine/tasks/workers.h"
#include "game/platform/file_requests.h"
#include "game/resources/table_record_source.h"
#include "tools/scene_compiler/scene_compiler.h"
#include "tools/scene_compiler/table_writers.h"

namespace mirelane {
namespace {

std::string* notes = nullptr;

// Note(1) and Note(2) leave "1 2"; a number reached in fast forward is followed by "unseen".
struct Note {
    static void Execute(ScriptArgs& args, int value) {
        *notes +=
            (notes->empty() ? "" : " ") + std::to_string(value) + (args.IsFastForward() ? " unseen" : "");
    }
};
struct Wait {
    static Flow Execute() { return Flow::EndFrame; }
};
struct Change {
    static Flow Execute(ScriptArgs& args, const std::string& scene) {
        // Names the calling thread, so the new scene takes the place of the one that asks for it.
        EXPECT_TRUE(SystemApi::ApplyRecordByName(args.ThreadId(), scene, ""));
        return Flow::EndFrame;
    }
    static Flow DryRun(const std::string&) { return Flow::Retry; }
};
struct GetCurrentItemIndex {
    static int Execute() { return 0; }
};
struct SetItemOptions {
    static void Execute(int, bool, bool) {}
};
struct ShowMessageText {
    static void Execute(int line, int) { GameApi::MarkLineRead(line); }
};
struct WaitInput {
    static Flow Execute(ScriptArgs& args) {
        ThreadStateApi::SetWaiting(args.ThreadId(), true);
        GameApi::EnterClickWait(true);
        return Flow::EndFrame;
    }
};

constexpr ScriptBuiltin builtins[] = {
    StackBuiltin<Note>(1000),
    CodeBuiltin<Wait>(1001),
    StackBuiltin<Change>(1002),
    CodeBuiltin<ShowMessageText>(1003),
    CodeBuiltin<WaitInput>(1004),
    StackBuiltin<SetItemOptions>(1005),
    CodeBuiltin<GetCurrentItemIndex>(1006),
};

}  // namespace

void TestMessages::OpenPage() {
    isOpen = true;
    for (const ScriptBuiltin& builtin : builtins) GameApi::GetRuntime()->Register(builtin);
}

Task<> TestMessages::ReadStateAsync(SharedReader reader) {
    // Spreads a restore over several frames. The values are then read in the order in which
    // WriteState wrote them.
    co_await Frames(3);
    reader->Value(line, offset);
}

StoryTest::StoryTest() {
    Workers::KeepInStep(0);  // files come in the next frame, however busy the machine is
    notes = &noted;
    // noted is static and may still hold what an earlier test left.
    noted.clear();
    Add<LoadingTaskTracker>();
    Add<NameRegistry>();

    main = &Add<GameMain>();
    scenePrefab = Owned(&GameObject::NewAsleep("scene"));
    scenePrefab->AddComponent<AdvanceController>();
    scenePrefab->AddComponent<GameStateController>();
    // Kept asleep until EnterScene, so that the core enters with its prefab and its three thread
    // ids in place.
    GameObject& object = GameObject::NewAsleep("core");
    core = &object.AddComponent<SystemCore>();
    core->scenePrefab = scenePrefab;
    core->threadIds = {0, 0, 0};
    object.EnterScene();
    page = Opened(0, Prefab<TestGroup>("host"));
}

StoryTest::~StoryTest() {
    for (const auto& file : files) std::filesystem::remove(file);
}

void StoryTest::Write(const std::string& source) {
    SceneCompiler compiler({"en"}, builtins);
    compiler.Compile(source, "test.scene");
    core->defaultSceneFile = WriteTable("story", WriteKeyedTextTable(compiler.scripts));
}

std::string StoryTest::WriteTable(std::string name, const Bytes& table) {
    // The process id keeps test processes that run side by side off each other's files.
    name += std::to_string(getpid());
    // Remembered before it is written, so that the destructor knows of it even if writing fails.
    files.push_back(TableRecordSource::GetStreamingPath(name));
    std::filesystem::create_directories(std::filesystem::path(files.back()).parent_path());
    Files::Write(files.back(), table);
    return name;
}

void StoryTest::Play(const std::string& source, const std::string& scene) {
    Write(source);
    SystemApi::RequestSceneByName(page->content, scene, "");
    for (int i = 0; i < 100 && !GameApi::IsStarted() && SystemApi::HasScene(); ++i) Step();
    // A failure here leaves Play but not the test that called it, which runs on without a started
    // story.
    ASSERT_TRUE(GameApi::IsStarted());
    Step(3);
}

void StoryTest::StepWhile(bool goesBack, int frames) {
    while (frames-- > 0) {
        // Asked for again before each frame, as it would be while a key is held.
        AdvanceApi::RequestReturn(goesBack);
        Step();
    }
}

}  // namespace mirelane
