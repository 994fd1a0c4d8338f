/*
 * Checks how scripts and the player's controls act on each other, and how scripts start and await
 * named entries. Statements run through Run or Begin, and their notes are compared with what the
 * engine's own interfaces report. Beside ordinary frames, some tests use RunScriptUntilIdle, the
 * unseen run, or RunShadow, the look-ahead, which treat the same statements differently.
 */
#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "game/core/advance_api.h"
#include "game/core/story/name_registry.h"
#include "tests/builtins/builtin_test.h"
#include "tests/support/content_bundle.h"
#include "tests/support/dispatcher_driver.h"

namespace mirelane {
namespace {

TEST_F(BuiltinTest, EachButtonHasItsBit) {
    Add<UpdateDispatcher>();
    Add<DispatcherDriver>();
    const auto system = OpenContentBundle("system");
    Instantiate(system->Load<GameObject>("input"));
    Input::Post(Input::Press{Key::F1});  // the player takes the keyboard
    Step(3);

    const std::pair<Key, int> bits[] = {{Key::M, 0x1},          {Key::Enter, 0x4000}, {Key::Escape, 0x2000},
                                        {Key::H, 0x8000},       {Key::L, 0x1000},     {Key::A, 0x40},
                                        {Key::Backspace, 0x80}, {Key::S, 0x200}};
    for (const auto& [key, bit] : bits) {
        Input::Post(Input::Press{key});
        Step();
        // With 5 as its second argument the call gives 0 although the key is down, so Enter notes
        // "16384 0".
        EXPECT_EQ(Run("Note(GetInputButtons(0, 0)) Note(GetInputButtons(0, 5))"), std::to_string(bit) + " 0");
        // Each key is let go and a frame passes before the next press, or the bits of two keys
        // could mix.
        Input::Post(Input::Release{key});
        Step();
    }
}

TEST_F(BuiltinTest, ScriptsDecideWhatThePlayerMayDo) {
    Run("SetAdvanceOption(2, 1) SetAdvanceOption(4, 1) SetAdvanceOption(5, 1) SetAdvanceOption(8, 1)");
    EXPECT_FALSE(AdvanceApi::IsBacklogEnabled());
    EXPECT_FALSE(AdvanceApi::IsInputEnabled());
    EXPECT_FALSE(AdvanceApi::IsMenuWindow2Enabled());
    EXPECT_TRUE(AdvanceApi::IsMenuWindow1Enabled());
    EXPECT_TRUE(AdvanceApi::IsReturnHoldEnabled());

    AdvanceApi::SetAutoRunning(true);
    Run("SetAdvanceOption(3, 1) SetAdvanceMode(2) Note(GetAdvanceModeActive())");
    EXPECT_FALSE(AdvanceApi::IsAutoRunning());
    EXPECT_TRUE(AdvanceApi::IsInputEnabled());

    for (const int mode : {0, 1}) {
        // Begin and not Run, since skipping has to be switched on after the new story is set up
        // but before its first statement runs.
        Begin("SetAdvanceMode(" + std::to_string(mode) + ") Note(GetAdvanceModeActive())");
        AdvanceApi::SetSkipRunning(true);
        EXPECT_EQ(RunOn(), "0");
        EXPECT_EQ(AdvanceApi::IsInputEnabled(), mode == 0);
    }
}

TEST_F(BuiltinTest, LockingTheMenuEndsAnUnseenRun) {
    // The first frame ends at WaitFrame with the menu locked. The unseen run then goes just far
    // enough to unlock it, and Note(2) is left to the next ordinary frame.
    EXPECT_EQ(Run("SetWindowKeyLock(1) Note(1) WaitFrame() SetWindowKeyLock(0) Note(2)"), "1");
    EXPECT_TRUE(GameApi::IsMenuLocked());
    EXPECT_TRUE(GameStateController::Instance()->RunScriptUntilIdle());
    EXPECT_FALSE(GameApi::IsMenuLocked());
    EXPECT_EQ(TakeNotes(), "");
    EXPECT_EQ(RunOn(), "2");
}

TEST_F(BuiltinTest, TheLookAheadReadsVariablesSetsNoneAndStopsAtAHold) {
    core->variables.SetInt(0, 7);
    Begin(
        "WaitInput() SetVariableInt(1, 0, 9) SetLookAheadHold(0) Note(GetVariableInt(1, 0)) "
        "Note(GetAssetIndex(0, \"oars\")) SetLookAheadHold(1) Note(1)");
    // The look-ahead passes WaitInput and reads 7, as its own SetVariableInt with 9 has no effect.
    // The hold stops it before Note(1), and further rounds add no second set of notes.
    for (int i = 0; i < 3; ++i) GameApi::GetRuntime()->RunShadow();
    EXPECT_EQ(TakeNotes(), "7 -1");
}

/// Busy until it is stopped.
class Errand final : public NamedEntry {
public:
    static bool Register(int kind) {
        // Takes whatever arguments the registry passes and ignores them.
        return NameRegistry::RegisterFactory(kind, [](auto&&...) { return std::make_unique<Errand>(); });
    }
    bool IsBusy() override { return busy; }
    void Stop() override { busy = false; }

private:
    bool busy = true;
};

TEST_F(BuiltinTest, AnEntryIsStartedOnceItsKindIsKnownAndWaitedFor) {
    Add<NameRegistry>();
    // Kind 3 has no factory yet, so the thread stands at its first statement until Register is
    // called.
    EXPECT_EQ(
        Run(R"(StartNameEntry(3, "oars", 7, 1, 0) Note(1) WaitNameEntry(4) Note(2) WaitNameEntry(3) Note(3))"),
        "");
    Errand::Register(3);
    EXPECT_EQ(RunOn(), "1");
    const NamedEntry* entry = NameRegistry::Find(3);
    ASSERT_TRUE(entry);
    EXPECT_EQ(std::tie(entry->name, entry->value, entry->flag), std::tuple("oars", 7, false));
    // Nothing was started under 4, so that wait lets go, while the one for 3 holds for as long as
    // the entry is busy.
    EXPECT_EQ(RunOn(10), "2");
    NameRegistry::StopAll();
    EXPECT_EQ(RunOn(), "");  // the wait takes one frame more
    EXPECT_EQ(RunOn(), "3");
}

TEST_F(BuiltinTest, AnEntryKnowsOfAnUnseenRunOrEndsIt) {
    Add<NameRegistry>();
    Errand::Register(1);
    Errand::Register(2);
    // The two calls differ in their last argument. With 0 the entry starts within the unseen run
    // and has its flag set; with 1 the unseen run ends first, and an ordinary frame starts the
    // entry without the flag.
    Begin(R"(StartNameEntry(1, "", 0, 1, 0) StartNameEntry(2, "", 0, 1, 1))");
    EXPECT_TRUE(GameStateController::Instance()->RunScriptUntilIdle());
    EXPECT_FALSE(NameRegistry::Find(2));
    RunOn();
    ASSERT_TRUE(NameRegistry::Find(1) && NameRegistry::Find(2));
    EXPECT_TRUE(NameRegistry::Find(1)->flag);
    EXPECT_FALSE(NameRegistry::Find(2)->flag);
}

}  // namespace
}  // namespace mirelane
