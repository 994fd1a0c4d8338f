#pragma once

#include <deque>

#include "game/core/story/story.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// What a snapshot tells of its line. A text that has an id is looked up anew when it is read, and so follows
/// the language.
struct EntryLine {
    std::int32_t id = -1;  // under which the line counts as read
    std::int32_t labelTextId = -1, nameTextId = -1, textId = -1;
    std::string label;  // names the present part of the story, also in the window's title
    std::string name, text;
    std::vector<std::string> voices;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(id, labelTextId, nameTextId, textId, label, name, text, voices);
    }
};

/// The story as it was at some moment.
struct EntryRecord {
    std::vector<std::string> scriptNames;  // of each thread
    std::int32_t lineId = -1;
    std::shared_ptr<const Bytes> state;

    template <class Stream>
    void Serialise(Stream& s);
};

/// Remembers the story, so that the player can go back in it. It keeps three kinds of snapshots: one for each
/// line that the story waited at, which make up the history; checkpoints, which scripts ask for; and the
/// present state, which a save begins with.
///
/// The core uses it by its role in the story, everybody else by the static entries. Without a store these do
/// nothing, or answer the plain default.
class EntryStore final : public SingletonBehaviour<EntryStore>, public IStoryHistory {
public:
    static constexpr std::size_t largestSnapshot = 128 * 1024;
    static constexpr std::int32_t streamHeader = 0x10000;  // of every snapshot
    static constexpr std::size_t lineLimit = 1000, checkpointLimit = 64;

    // The line that the story is at. Whoever shows a name or a text tells it here.

    static void SetScriptLabel(std::string label, std::int32_t textId = -1);
    static void SetCurrentName(std::string name, std::int32_t textId = -1);
    static void SetCurrentText(std::string text, std::int32_t textId = -1);
    static std::string GetScriptLabel();

    // Snapshots.

    /// Renews the present state; with `asLine` it also becomes the newest line of the history.
    static void PushState(bool asLine);
    /// A checkpoint. As a pending one it counts only when the player goes on.
    static void CaptureSnapshot(bool asPending);
    /// There is a checkpoint.
    static bool IsReady();

    // The history, the oldest line first.

    static int GetRecordCount();
    /// An empty line for an index that isn't there.
    static EntryLine GetEntryAt(int index);
    /// The scene begins anew and goes on from that line. An index that isn't there raises an IndexError.
    static void JumpToEntry(int index);
    static bool IsValidEntry(int index) { return index >= 0 && index < GetRecordCount(); }
    /// Forgets the lines, and the name and the text of the present one.
    static void ResetHistory();
    /// Forgets the story until the next `Prepare`; with `dropAll` also its checkpoints and the core's state.
    static void Initialise(bool dropAll = false);

    // Saves.

    /// What a save keeps: the present state, and the newest checkpoint. Empty when there is nothing to save.
    static Bytes WriteAll();
    /// What such data, or a single snapshot, tell of their line.
    static EntryLine GetEntry(std::span<const std::uint8_t> saved);

    // Around a movie that plays in place of the scene, and other interruptions.

    /// Forgets all that came after the newest checkpoint, and has the scene begin anew from there.
    static void TakeLastRecord();
    /// Clears the stage and sets everything up as it was. This shows what a story did that ran on unseen.
    static void RestoreState();
    static bool IsRestoring();
    /// The snapshot that `RestoreState` sets everything up from.
    static void CaptureRestartPoint();
    /// Null before there is one.
    static std::shared_ptr<const Bytes> GetRestartData();

    // Other ways to the present state.

    /// Renews it without the core's state at the line's beginning, and answers its length.
    std::size_t CaptureCurrent();
    /// A snapshot on the side, which may become the present state later.
    void CaptureSpare() { spare = Capture(); }
    void CopySpareToCurrent();
    /// A flag and, behind it, what `CaptureSystemState` kept, as a block. The core goes on from that. False
    /// when the flag says that there is none.
    bool ReadSystemState(ByteStreamReader& reader);

    // As the story's history.

    void Prepare() override;
    void EmptyHistory() override;
    int CountLines() override { return static_cast<int>(lines.size()); }
    bool HasCheckpoint() override { return !checkpoints.empty(); }

    std::int32_t CurrentLineId() override { return line.id; }
    void SetCurrentLineId(std::int32_t id) override { line.id = id; }
    void ResetLine() override;
    std::int32_t LabelTextId() override { return line.labelTextId; }

    void PushStateRecord(bool asLine) override;
    void DropNewest(int count) override;
    void CommitAll() override;
    void CaptureSystemState() override;

    void LoadAsync(Bytes state) override;
    Task<> LoadAsync(bool asLine) override;
    bool RestorePrevious() override;
    bool IsGoingBack() override { return restoreReader || restores > 0; }

    void Awake() override;

private:
    struct Line : EntryRecord {
        std::int64_t checkpoint;  // the number of the one that it comes after, or belongs to; 0 for none
    };
    struct Checkpoint : EntryRecord {
        std::int64_t number;
    };

    void BeginNextLine();
    void TakeVoices();

    void ResetLines();
    void DropAll();

    EntryRecord Capture(bool withCoreState = true);
    Bytes WriteRecords() const;
    void BeginRestore(Bytes state, void (*readCore)(ByteStreamReader&));
    void RestorePresentState();

    void TakeCheckpoint(bool asPending);
    void Commit(std::optional<Checkpoint>& held);
    void CommitPending() { Commit(pendingCheckpoint); }
    void CommitRestored() { Commit(rollbackCheckpoint); }
    /// Commits what is held, and forgets the checkpoints that came after that line.
    void CommitPendingAfter(const Line& kept);
    void TrimCheckpoints();
    std::int64_t NewestCheckpoint() const;
    void ReadCheckpoint(ByteStreamReader& saved);
    void ReturnToCheckpoint();
    /// Forgets that line, and all lines and checkpoints after it.
    void GoBackTo(std::size_t index);
    void Jump(int index);

    bool prepared = false;
    EntryLine line;
    bool lineRecorded = false;  // voices that play now belong to the next one

    std::deque<Line> lines;
    std::deque<Checkpoint> checkpoints;
    std::optional<Checkpoint> pendingCheckpoint, rollbackCheckpoint;  // the next advance commits them
    std::int64_t lastCheckpointNumber = 0;
    bool keepsCheckpoints = false;  // when the history begins anew
    EntryRecord present, spare, restart;
    Bytes coreState;  // what snapshots begin with: the core as it was when the line began

    ByteStreamWriter scratch{largestSnapshot, streamHeader};  // keeps its memory from one to the next

    SharedReader restoreReader;  // of a state that is still to be read
    int restores = 0;            // under way
};

template <class Stream>
void EntryRecord::Serialise(Stream& s) {
    s.Value(scriptNames, lineId);
    if constexpr (Stream::reading)
        state = std::make_shared<const Bytes>(s.template Read<Bytes>());
    else
        s.Value(state ? *state : Bytes());
}

}  // namespace mirelane
