/*
 * Drives the story's history through the stage fixture and checks both the lines that EntryStore
 * lists and what WriteAll puts into a save. A test brings up a line with Line, marks a checkpoint
 * with Checkpoint and goes back with Return; Lines and SavedCheckpoint then read the outcome.
 * EntryStore is reached mostly through static calls, so its lines, its checkpoints and its restart
 * data are shared state that each test changes step by step. The order of those steps is what most
 * expectations depend on.
 */
#include "game/core/system_api.h"
#include "tests/message/stage_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

class HistoryTest : public StageTest {
protected:
    /// The story waits at a line.
    void Line(std::int32_t id, std::vector<std::string> heard = {}) {
        // The default empties the list, so a line without voices does not inherit those of the
        // line before.
        voices->played = std::move(heard);
        EntryStore::SetCurrentText("line " + std::to_string(id));
        history->SetCurrentLineId(id);
        // Text, id and voices are set first because this call records them as one line.
        EntryStore::PushState(true);
    }
    /// As a script does it, before the player goes on.
    void Checkpoint() {
        // With true the checkpoint stays pending and IsReady remains false. Only CommitAll makes
        // it count, so the two calls belong together in this order.
        EntryStore::CaptureSnapshot(true);
        history->CommitAll();
    }
    // RestorePrevious only starts the way back. Two frames are run for it to finish, and the check
    // keeps a test from going on in the middle of a restore.
    void Return() {
        history->RestorePrevious();
        Step(2);
        EXPECT_FALSE(EntryStore::IsRestoring());
    }
    std::vector<std::int32_t> Lines() {
        std::vector<std::int32_t> ids;
        for (int i = 0; i < EntryStore::GetRecordCount(); ++i) ids.push_back(EntryStore::GetEntryAt(i).id);
        return ids;
    }
    /// The text of the line that the checkpoint in a save belongs to; empty without one.
    static std::string SavedCheckpoint(const Bytes& saved) {
        // The reads follow the layout of a save: system state, present line, a number that is 0
        // without a checkpoint, then the checkpoint's record. Each one moves the reader on, so the
        // present line is read although its value is not used.
        ByteStreamReader reader(saved);
        SystemApi::SkipState(reader);
        reader.Read<EntryLine>();
        if (reader.Read<std::int32_t>() == 0) return "";
        return EntryStore::GetEntry(*reader.Read<EntryRecord>().state).text;
    }
};

TEST_F(HistoryTest, GoingBackForgetsWhatCameAfter) {
    Line(1);
    Return();
    EXPECT_THAT(Lines(), ElementsAre(1));  // nowhere to go

    Line(2);
    Line(3);
    Return();
    EXPECT_THAT(Lines(), ElementsAre(1, 2));
    EXPECT_EQ(history->CurrentLineId(), 2);
    EXPECT_EQ(EntryStore::GetEntry(EntryStore::WriteAll()).text, "line 2");

    // Unlike Return this shortens the list without restoring anything, so no frames have to pass.
    // With one line left, index 1 is just past the end: GetEntryAt answers with id -1, while
    // JumpToEntry throws.
    history->DropNewest(1);
    EXPECT_THAT(Lines(), ElementsAre(1));
    EXPECT_EQ(EntryStore::GetEntryAt(1).id, -1);
    EXPECT_THROW(EntryStore::JumpToEntry(1), IndexError);
}

TEST_F(HistoryTest, TheCoreGoesOnFromABlockOfItsState) {
    // The restart data serves as a sample of what a snapshot contains now, so that two states can
    // be compared byte by byte.
    const auto snapshot = [] {
        EntryStore::CaptureRestartPoint();
        return *EntryStore::GetRestartData();
    };
    ByteStreamWriter block(EntryStore::largestSnapshot, EntryStore::streamHeader);
    block.WriteBool(false);
    SystemApi::WriteState(block);
    ByteStreamWriter writer(EntryStore::largestSnapshot);
    // Two answers in a row for the two reads below: a lone false, meaning no block, then true
    // followed by the block itself.
    writer.Value(false, true, Bytes(block.Written().begin(), block.Written().end()));
    ByteStreamReader reader(writer.Written());

    const Bytes plain = snapshot();
    // The first read takes just the false and must leave the snapshots as they were. The second
    // takes the true and the block, after which nothing may remain in the reader.
    EXPECT_FALSE(EntryStore::Instance()->ReadSystemState(reader));
    EXPECT_EQ(snapshot(), plain);
    EXPECT_TRUE(EntryStore::Instance()->ReadSystemState(reader));
    EXPECT_EQ(reader.Remaining(), 0u);
    EXPECT_GT(snapshot().size(), plain.size());  // snapshots begin with it from now on
}

TEST_F(HistoryTest, ASpareSnapshotCanBecomeThePresent) {
    const auto store = EntryStore::Instance();
    Line(1);
    store->CaptureSpare();
    Checkpoint();
    Line(2);
    EntryStore::CaptureRestartPoint();
    store->CopySpareToCurrent();
    EXPECT_EQ(EntryStore::GetEntry(EntryStore::WriteAll()).id, 1);
    EXPECT_EQ(EntryStore::GetEntry(*EntryStore::GetRestartData()).id, 2);
    store->CaptureCurrent();
    EXPECT_EQ(EntryStore::GetEntry(EntryStore::WriteAll()).id, 2);

    EntryStore::ResetHistory();
    EXPECT_FALSE(EntryStore::IsValidEntry(0));
    // Without an argument the restart data goes but the committed checkpoint stays, so IsReady
    // still holds. With true the checkpoint goes as well.
    EntryStore::Initialise();
    EXPECT_FALSE(EntryStore::GetRestartData());
    EXPECT_TRUE(EntryStore::IsReady());
    EntryStore::Initialise(true);
    EXPECT_FALSE(EntryStore::IsReady());
}

TEST_F(HistoryTest, TheOldestLinesGo) {
    // The ids run from 0 to 1002. The history holds 1000 lines, so 0, 1 and 2 fall out and 3
    // becomes the oldest.
    for (int i = 0; i < 1003; ++i) Line(i);
    EXPECT_EQ(EntryStore::GetRecordCount(), 1000);
    EXPECT_EQ(EntryStore::GetEntryAt(0).id, 3);
}

// Also when so many were taken that the oldest have gone.
TEST_F(HistoryTest, CheckpointsGoWithTheirLines) {
    for (int i = 0; i < 70; ++i) {
        Line(i);
        Checkpoint();
    }
    Line(70);
    EXPECT_EQ(SavedCheckpoint(EntryStore::WriteAll()), "line 69");
    Return();
    EXPECT_EQ(SavedCheckpoint(EntryStore::WriteAll()), "line 68");
    Return();
    EXPECT_EQ(SavedCheckpoint(EntryStore::WriteAll()), "line 67");
}

TEST_F(HistoryTest, ACheckpointThatIsNotPendingCountsAtOnce) {
    Line(0);
    EntryStore::CaptureSnapshot(true);
    EXPECT_FALSE(EntryStore::IsReady());
    Line(1);
    // With false no CommitAll is needed: the checkpoint is in the very next save, although an
    // earlier one is still pending.
    EntryStore::CaptureSnapshot(false);
    EXPECT_EQ(SavedCheckpoint(EntryStore::WriteAll()), "line 1");
    Return();
    EXPECT_FALSE(EntryStore::IsReady());  // both came after that line
}

TEST_F(HistoryTest, SavesKeepThePresentAndTheNewestCheckpoint) {
    // Before the first line is recorded there is nothing to save, and the result is empty rather
    // than a save of an empty line.
    EXPECT_TRUE(EntryStore::WriteAll().empty());
    EntryStore::SetScriptLabel("The lane");
    EntryStore::SetCurrentName("Quay");
    // Each fits into a snapshot, though not both together.
    EntryStore::SetCurrentText(std::string(100'000, 'x'));
    Checkpoint();
    EntryStore::SetCurrentText(std::string(100'000, 'y'));
    history->SetCurrentLineId(7);
    EntryStore::PushState(true);
    const Bytes saved = EntryStore::WriteAll();
    // Only a save that holds both texts of 100,000 letters can be larger than this, so the limit
    // of a single snapshot does not apply to the whole save.
    EXPECT_GT(saved.size(), 200'000u);

    EntryStore::Initialise();
    EXPECT_EQ(EntryStore::GetRecordCount(), 0);
    // Loading goes in stages: the bytes first, which starts the restore, then Prepare, then the
    // call with true, and a frame to end it. IsRestoring holds from the first stage on.
    history->LoadAsync(saved);
    EXPECT_TRUE(EntryStore::IsRestoring());
    history->Prepare();
    history->LoadAsync(true);
    Step();
    EXPECT_FALSE(EntryStore::IsRestoring());
    // A save brings back its present line alone, not the list of lines before it. Writing it again
    // must give the same bytes, checkpoint included.
    EXPECT_THAT(Lines(), ElementsAre(7));
    EXPECT_EQ(EntryStore::GetScriptLabel(), "The lane");
    EXPECT_EQ(EntryStore::GetEntryAt(0).name, "Quay");
    EXPECT_TRUE(EntryStore::IsReady());
    EXPECT_EQ(EntryStore::WriteAll(), saved);

    // This text alone is too large for one snapshot, so recording it has to throw instead of
    // cutting it short.
    EntryStore::SetCurrentText(std::string(200'000, 'z'));
    EXPECT_THROW(EntryStore::PushState(true), Error);
}

TEST_F(HistoryTest, LinesKeepTheirVoices) {
    // A voice heard before PushState(false) does not make a line of its own here. It is counted
    // with the next recorded line, which ends up with both "a" and "b".
    voices->played = {"a"};
    EntryStore::SetCurrentText("line 1");
    EntryStore::PushState(false);  // as the label of a part of the story is set
    Line(1, {"b"});
    Line(2);
    Line(3, {"c"});
    EXPECT_THAT(EntryStore::GetEntryAt(0).voices, ElementsAre("a", "b"));
    EXPECT_THAT(EntryStore::GetEntryAt(1).voices, ElementsAre());

    history->RestorePrevious();
    Step(2);
    voices->played = {"a"};  // the sounds of a restored line play on
    history->RestorePrevious();
    Step(2);
    EXPECT_THAT(EntryStore::GetEntryAt(0).voices, ElementsAre("a", "b"));
}

// The stage was cleared and set up again between two lines, and then within one.
TEST_F(HistoryTest, VoicesStayWithTheirLineWhenTheStageIsSetUpAgain) {
    MessageWindowItem& window = OpenWindows();
    const auto setUpAgain = [this] {
        EntryStore::RestoreState();
        Step(2);
    };
    window.SetLineIndex(0, 1);
    Line(1, {"a"});
    setUpAgain();
    window.SetLineIndex(0, 2);
    voices->played = {"b"};
    EntryStore::SetCurrentText("line 2");
    setUpAgain();
    history->SetCurrentLineId(2);
    EntryStore::PushState(true);
    EXPECT_THAT(EntryStore::GetEntryAt(0).voices, ElementsAre("a"));
    EXPECT_THAT(EntryStore::GetEntryAt(1).voices, ElementsAre("b"));
}

// A movie has played in place of the scene, which now goes on from the newest checkpoint.
TEST_F(HistoryTest, AfterAMovieTheLinesBeforeItAreStillThere) {
    for (int i = 0; i < 70; ++i) {  // the oldest checkpoints go
        Line(i);
        Checkpoint();
    }
    Line(70);
    EntryStore::TakeLastRecord();
    EXPECT_EQ(EntryStore::GetRecordCount(), 70);
    history->CommitAll();
    EXPECT_EQ(SavedCheckpoint(EntryStore::WriteAll()), "line 69");

    // The same where the history has to begin anew.
    EntryStore::TakeLastRecord();
    EntryStore::Initialise();
    history->Prepare();
    EXPECT_TRUE(EntryStore::IsReady());
    Line(71);
    EXPECT_THAT(Lines(), ElementsAre(71));
}

// Others wait for a restore to end.
TEST_F(HistoryTest, ADamagedSaveEndsItsRestore) {
    Line(1);
    Checkpoint();
    Line(2, {"voice"});
    const Bytes saved = EntryStore::WriteAll();
    // Cuts the save at each possible length, from nothing to one byte short, so that the data ends
    // once within every field.
    for (std::size_t size = 0; size < saved.size(); ++size) {
        const Bytes damaged(saved.begin(), saved.begin() + static_cast<std::ptrdiff_t>(size));
        try {
            history->LoadAsync(damaged);
            // Skipped when the call above has thrown. Either way the restore must be over after
            // the next frame, since anything waiting on IsRestoring would otherwise hang.
            history->LoadAsync(false);
        } catch (const Error&) {
        }
        Step();
        ASSERT_FALSE(EntryStore::IsRestoring()) << size;
    }
    EXPECT_FALSE(TakeErrors().empty());
}

}  // namespace
}  // namespace mirelane
