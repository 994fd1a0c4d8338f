/*
 * Compiles small scenes from source, runs them, and checks how they start, rest, go back, get
 * saved and restored, fail and are released. The scripts themselves tell how far they came: Note()
 * writes numbers down, and Noted() hands them over and empties them, so a bare call to it clears
 * what came before. Many requests take effect over some frames, hence the Step calls before the
 * checks.
 */
#include "game/resources/table_record_source.h"
#include "tests/core/story_fixture.h"
#include "tools/scene_compiler/table_writers.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class SceneTest : public StoryTest {};

TEST_F(SceneTest, IsLoadedStartedRunAndReleased) {
    // main stands second in the file, so it has to be found by its name; a 9 would show that the
    // wrong scene ran.
    Play("scene other Note(9) scene main Note(1) en \"Hello.\" Note(2)");
    EXPECT_EQ(Noted(), "1");
    EXPECT_EQ(SystemApi::GetSlotNames(), std::vector<std::string>({"MAIN", "", ""}));
    EXPECT_FALSE(SystemApi::IsScenePending());
    Step(10);
    EXPECT_EQ(Noted(), "");  // waits for the player
    GoOn();
    EXPECT_EQ(Noted(), "2");
    EXPECT_FALSE(GameApi::IsStoryActive());

    SystemApi::ReleaseScene(true, true);
    Step(2);
    EXPECT_FALSE(SystemApi::HasScene() || GameStateController::HasInstance() || messages->isOpen);
}

TEST_F(SceneTest, BeginsFromALoadedFileAndIsFoundAgainByASave) {
    Write("scene old_pier en \"One.\" Note(1) scene main Note(2) label late Note(3) en \"Two.\"");
    const auto source = MakeOwned<TableRecordSource>();
    source->LoadTableAsync(TableRecordSource::GetStreamingPath(core->defaultSceneFile));
    Step(5);
    core->nameFilter = "old_";

    SystemApi::StartSceneByName(page->content, *source, "missing", "");
    EXPECT_FALSE(SystemApi::HasScene());
    // Finds main, since the filter is left out of the name and capitals don't matter. Beginning at
    // the label passes Note(2) by, so 3 is all that is noted.
    SystemApi::StartSceneByName(page->content, *source, "old_Main", "late");
    Step(15);
    EXPECT_EQ(Noted(), "3");

    SystemApi::StartScene(page->content, *source, 0, 0);  // the first one, whose name holds the filter
    Step(15);
    // The save has to lead back to old_pier although that name holds the filter. Note(1) stands in
    // no other scene here, so it proves that the right one goes on.
    SystemApi::RequestRestore(EntryStore::WriteAll(), RestoreKind::Load, true);
    Step(20);
    GoOn();
    EXPECT_EQ(Noted(), "1");
}

TEST_F(SceneTest, RestsExactlyWhileAMenuIsOpenAboveIt) {
    Play("scene main int i while 1 { i++ Note(i) Wait() }");
    Noted();
    Step(3);
    EXPECT_NE(Noted(), "");

    // The story keeps noting while this page opens, because it lets input through and shows what
    // is below it.
    auto& overlay = Prefab<TestGroup>("overlay");
    overlay.letsInputThrough = overlay.showsPagesBelow = true;
    Opened(1, overlay);
    EXPECT_NE(Noted(), "");

    const auto menu = Opened(2, Prefab<TestGroup>("menu"));
    Noted();
    Step(5);
    EXPECT_EQ(Noted(), "");
    UiPageManager::ClosePage(menu->content);
    Step(5);
    EXPECT_NE(Noted(), "");
}

TEST_F(SceneTest, GoesBackLineByLineAsLongAsThePlayerWants) {
    Play(
        "scene main int seen = 5 en \"One.\" seen++ en \"Two.\" Change(\"next\")"
        "scene next int seen = 7 en \"Three.\" seen++ en \"Four.\" Note(seen)");
    for (int i = 0; i < 3; ++i) GoOn();
    EXPECT_EQ(history->CountLines(), 4);
    EXPECT_EQ(messages->line, 3);
    EXPECT_EQ(SystemApi::GetSlotNames()[0], "NEXT");

    StepWhile(true, 12);  // a tap
    Step(10);
    EXPECT_TRUE(sound->silenced);
    EXPECT_EQ(messages->line, 2);
    EXPECT_EQ(history->CountLines(), 3);
    GoOn(), GoOn();
    // Going back to the third line restores seen to 7, and passing seen++ again makes it 8. Had
    // the value been left as it was, this would be 9.
    EXPECT_EQ(Noted(), "8");  // with the values that it had
}

TEST_F(SceneTest, GoesBackToTheScriptThatRanBefore) {
    Play(
        "scene main int seen = 5 en \"One.\" en \"Two.\" seen++ Change(\"next\") scene next en \"Three.\" "
        "Note(1)");
    history->CaptureSystemState();  // snapshots from now on also tell what ran when the line began
    GoOn();
    GoOn();
    EXPECT_EQ(SystemApi::GetSlotNames()[0], "NEXT");
    // Forty frames reach back over both earlier lines, across the change of scene, and then rest
    // at the first one.
    StepWhile(true, 40);
    EXPECT_EQ(history->CountLines(), 1);  // no further
    EXPECT_EQ(SystemApi::GetSlotNames()[0], "MAIN");
    Step(3);
    for (int i = 0; i < 3; ++i) GoOn();
    EXPECT_EQ(Noted(), "1");
}

TEST_F(SceneTest, GoesOnFromASave) {
    Play("scene main int seen = 5 en \"One.\" seen++ en \"Two.\" Note(seen)");
    GoOn();
    const Bytes save = EntryStore::WriteAll();
    // Changed after the save was made, so that the restore has something to undo.
    SystemApi::GetVariableTable()->SetInt(0, 3);
    SystemApi::RequestRestore(save, RestoreKind::Load, false);
    Step(15);
    EXPECT_TRUE(GameApi::IsStarted());
    EXPECT_EQ(SystemApi::GetVariableTable()->GetInt(0), 0);
    EXPECT_EQ(history->CountLines(), 1);
    GoOn();
    // The 6 is the 5 of the start and one seen++: the script goes on at the second line and
    // doesn't run its beginning again.
    EXPECT_EQ(Noted(), "6");
}

TEST_F(SceneTest, BeginsAnewFromAnyOfItsLines) {
    Play(
        "scene main int seen = 5 en \"One.\" seen++ en \"Two.\" seen++ en \"Three.\" seen++ "
        "en \"Four.\" Note(seen)");
    const auto lines = [] {
        std::vector<std::int32_t> ids;
        for (int i = 0; i < EntryStore::GetRecordCount(); ++i) ids.push_back(EntryStore::GetEntryAt(i).id);
        return ids;
    };
    GoOn();
    EntryStore::CaptureSnapshot(true);  // at the second line
    GoOn();
    GoOn();
    EXPECT_THAT(lines(), ElementsAre(0, 1, 2, 3));

    EntryStore::JumpToEntry(2);
    Step(20);
    EXPECT_THAT(lines(), ElementsAre(0, 1, 2));
    EXPECT_EQ(messages->line, 2);

    SystemApi::ReleaseScene(false, false);
    EntryStore::TakeLastRecord();
    Step(20);
    EXPECT_EQ(messages->line, 1);
    EXPECT_THAT(lines(), ElementsAre(0, 1));

    EntryStore::JumpToEntry(1);
    assets->loaded = false;  // so that the scene is still on its way
    Step(20);
    // The later jump wins over the one under way, so entry 0 is what remains.
    EntryStore::JumpToEntry(0);
    Step(20);
    EXPECT_THAT(lines(), ElementsAre(0));
    // The second, third and fourth line each follow a seen++, so 5 has become 8 when the fourth
    // GoOn reaches Note(seen).
    for (int i = 0; i < 4; ++i) GoOn();
    EXPECT_EQ(Noted(), "8");
}

TEST_F(SceneTest, ThatCannotBeHadIsLogged) {
    Write("scene main Note(1)");
    SystemApi::RequestSceneByName(page->content, "missing", "");
    for (int i = 0; i < 1000 && SystemApi::HasScene(); ++i) Step();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("has no script with the number")));

    // A damaged one is read once.
    std::vector<std::pair<std::string, Bytes>> scripts{{"main", WriteScriptImage({}, {}, 0)}};
    scripts[0].second[15] = 0x7F;  // far more labels than there are
    core->defaultSceneFile = WriteTable("damaged", WriteKeyedTextTable(scripts));
    SystemApi::RequestSceneByName(page->content, "main", "");
    for (int i = 0; i < 1000 && SystemApi::HasScene(); ++i) Step();
    // Some more frames, in which a second attempt at reading would log a second error.
    Step(5);
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Puts a readable story back, so that the missing page is what goes wrong next.
    Write("scene main Note(1)");

    // What is half begun goes, too: this one's page is gone.
    SystemApi::RequestSceneByName(nullptr, "main", "");
    for (int i = 0; i < 1000 && SystemApi::HasScene(); ++i) Step();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no page")));
}

TEST_F(SceneTest, ANewRequestEndsTheOneBefore) {
    Write("scene main Note(1) scene other Note(2)");
    assets->loaded = false;
    SystemApi::RequestSceneByName(page->content, "main", "");
    // BeginLoad sets loaded at once. Clearing it both before and after the request holds the scene
    // back whether or not the request itself began a load.
    assets->loaded = false;  // so that the change waits
    Step(20);
    ASSERT_TRUE(SystemApi::HasScene() && !SystemApi::IsScenePending());
    SystemApi::RequestSceneByName(page->content, "other", "");
    Step(20);
    EXPECT_EQ(Noted(), "2");
    EXPECT_EQ(page->content->FindAllBelow<GameStateController>().size(), 1u);
}

TEST_F(SceneTest, ReleasedOnItsWayBackLeavesNothingSwitchedOff) {
    class Camera final : public Component, public IScreenCamera {
    public:
        bool toTexture = true;
        void SetMode(bool on) override { toTexture = on; }
    };
    const Ref camera = &Add<Camera>();
    core->screenCamera = camera;
    Play("scene main en \"One.\" en \"Two.\"");
    GoOn();
    // Two frames stop in the middle of going back, while the camera is switched off. The way back
    // won't be finished, so the release has to switch it on again.
    StepWhile(true, 2);
    EXPECT_FALSE(camera->toTexture);
    SystemApi::ReleaseScene(false, false);
    EXPECT_TRUE(camera->toTexture);
}

TEST_F(SceneTest, TextsOfAnotherLanguageLeaveTheStoryAlone) {
    Play("scene main en \"One.\" Change(\"next\") scene next en \"Two.\" Note(1)");
    // One text for each line, in the order of the line numbers: 1 is the second line, and 2 is
    // already past the end.
    const std::string texts[] = {"Eins.", "Zwei."};
    core->textTableFiles[3] = WriteTable("german", WriteStringTable(texts));
    SystemApi::RequestTableLoad(3);
    EXPECT_TRUE(SystemApi::IsScenePending() && SystemApi::IsTableLoading());
    while (SystemApi::IsTableLoading()) Step();
    EXPECT_EQ(SystemApi::GetText(1), "Zwei.");
    EXPECT_EQ(SystemApi::GetText(2), "");
    SystemApi::RequestTableLoad(4);  // nobody has translated it
    Step(3);
    EXPECT_EQ(SystemApi::GetText(1), "Zwei.");
    GoOn();
    GoOn();
    EXPECT_EQ(Noted(), "1");
}

TEST_F(SceneTest, SlotsKeepWhatTheirThreadsReallyRun) {
    Play("scene main en \"One.\" scene side Note(3) while 1 { Wait() } scene other Note(4)");
    // Slot 1 is free and takes side in. Then it is refused because side loops without end, slot 3
    // because the slots are 0 to 2, and missing because no scene has that name.
    EXPECT_TRUE(SystemApi::ApplyRecordToSlotByName(1, "side", ""));
    EXPECT_FALSE(SystemApi::ApplyRecordToSlotByName(1, "other", ""));  // the thread runs
    EXPECT_FALSE(SystemApi::ApplyRecordToSlotByName(3, "other", ""));
    EXPECT_FALSE(SystemApi::ApplyRecordToSlotByName(2, "missing", ""));
    Step(2);
    EXPECT_EQ(Noted(), "3");
    EXPECT_EQ(SystemApi::GetSlotNames(), std::vector<std::string>({"MAIN", "SIDE", ""}));
    SystemApi::StopThread(1);
    Step(2);
    EXPECT_EQ(SystemApi::GetSlotNames()[1], "");
}

TEST_F(SceneTest, TimeRunsFasterWhileLinesAreSkipped) {
    Play("scene main en \"One.\" while 1 { Wait() }");
    Step(1, 0.25f);
    EXPECT_FLOAT_EQ(SystemApi::GetScaledDeltaTime(), 0.25f);
    AdvanceApi::SetSkipRunning(true);
    Step(2, 0.25f);
    // Skipping makes 0.25 count as 5, or 20 times as much; fast forward on top of it makes 500,
    // another 100 times.
    EXPECT_FLOAT_EQ(SystemApi::GetScaledDeltaTime(), 5);
    SystemApi::SetFastForward(true);
    Step(1, 0.25f);
    EXPECT_FLOAT_EQ(SystemApi::GetScaledDeltaTime(), 500);
}

}  // namespace
}  // namespace mirelane
