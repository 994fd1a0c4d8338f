/*
 * Keeps serialised states of the story: one for each recorded line, and numbered checkpoints
 * beside them. Capture writes the system's state, the present line and the game's state into one
 * block. Going back takes two parts: BeginRestore reads the system's state at once and leaves the
 * reader in restoreReader, from which LoadAsync takes the rest. Each recorded line holds the
 * number of the checkpoint that was newest then, which tells what has to go when the story steps
 * back. A checkpoint can be held outside the list, as pending or as just returned to, until it is
 * committed.
 */
#include "game/message/history/entry_store.h"

#include <limits>

#include "game/core/asset_preloader.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/foundation/utilities/scoped_value.h"

namespace mirelane {
namespace {

const Registered<EntryStore> registeredEntryStore;

/// The store's own block of a snapshot. Texts with an id come in the present language.
EntryLine ReadOwnState(ByteStreamReader& reader) {
    const auto translate = [](std::string& text, std::int32_t id) {
        // A negative id marks a text that was given as such; it stays as it was saved.
        if (id >= 0) text = SystemApi::GetText(id);
    };
    auto line = reader.Read<EntryLine>();
    translate(line.label, line.labelTextId);
    translate(line.name, line.nameTextId);
    translate(line.text, line.textId);
    return line;
}

}  // namespace

void EntryStore::Awake() {
    if (CheckInstance()) Story::history = this;
}

// The story's life.

void EntryStore::Prepare() {
    if (!prepared) {
        EmptyHistory();
        if (!keepsCheckpoints) {
            checkpoints.clear();
            pendingCheckpoint.reset();
            rollbackCheckpoint.reset();
        }
        // Has to come after EmptyHistory, which sets it to false.
        prepared = true;
    }
    // The flag is good for one call: ReturnToCheckpoint sets it so that the next Prepare spares
    // the checkpoints, and the one after that clears them again.
    keepsCheckpoints = false;
}

void EntryStore::EmptyHistory() {
    lines.clear();
    present = spare = restart = {};
    line = {};
    lineRecorded = false;
    prepared = false;
}

void EntryStore::DropAll() {
    checkpoints.clear();
    restoreReader = nullptr;
    coreState.clear();
}

void EntryStore::ResetLines() {
    lines.clear();
    // ResetLine keeps only the label, so the id is carried past it.
    const std::int32_t id = line.id;
    ResetLine();
    line.id = id;
}

void EntryStore::ResetLine() {
    const EntryLine before = std::exchange(line, {});
    line.label = before.label;
    line.labelTextId = before.labelTextId;
}

// The present line.

void EntryStore::SetScriptLabel(std::string label, std::int32_t textId) {
    With<EntryStore>([&](EntryStore& store) {
        store.line.label = std::move(label);
        store.line.labelTextId = textId;
    });
}

void EntryStore::SetCurrentName(std::string name, std::int32_t textId) {
    With<EntryStore>([&](EntryStore& store) {
        store.line.name = std::move(name);
        store.line.nameTextId = textId;
    });
}

void EntryStore::SetCurrentText(std::string text, std::int32_t textId) {
    With<EntryStore>([&](EntryStore& store) {
        store.BeginNextLine();
        store.line.text = std::move(text);
        store.line.textId = textId;
    });
}

std::string EntryStore::GetScriptLabel() {
    return With<EntryStore>(std::string(), [](EntryStore& store) { return store.line.label; });
}

void EntryStore::BeginNextLine() {
    // The voices of a recorded line stay until something new arrives. Only the first text or voice
    // after the recording clears them, so the parts of one new line don't wipe out each other.
    if (std::exchange(lineRecorded, false)) line.voices.clear();
}

void EntryStore::TakeVoices() {
    if (!Story::sound) return;
    std::vector<std::string> heard = Story::sound->TakeVoiceHistory();
    // Has to return before BeginNextLine: a capture at which nothing new was heard would otherwise
    // take the voices from the recorded line.
    if (heard.empty()) return;
    BeginNextLine();
    std::ranges::move(heard, std::back_inserter(line.voices));
}

// Snapshots.

EntryRecord EntryStore::Capture(bool withCoreState) {
    // Before the line is written, so that what was heard up to now is in it.
    TakeVoices();
    scratch.Rewind();
    // The block starts with a bool for whether a core state follows. A copied one brings its own,
    // which CaptureSystemState writes as true.
    if (coreState.empty() || !withCoreState)
        scratch.WriteBool(false);
    else
        scratch.CopyFrom(coreState);
    SystemApi::WriteState(scratch);
    // Right behind the system's state, where GetEntry and LoadAsync expect it.
    scratch.Value(line);
    GameApi::WriteState(scratch);
    const auto written = scratch.Written();
    // The bytes are copied because the next capture reuses scratch. Copies of the record then
    // share them, and nobody can change them.
    return {SystemApi::GetSlotNames(), line.id,
            std::make_shared<const Bytes>(written.begin(), written.end())};
}

void EntryStore::PushStateRecord(bool asLine) {
    if (!prepared) return;
    if (asLine && lineRecorded) BeginNextLine();  // one without a text of its own
    present = Capture();
    // Otherwise only the present state is renewed, and the history doesn't grow.
    if (!asLine) return;
    lineRecorded = true;
    lines.push_back({present, NewestCheckpoint()});
    if (lines.size() > lineLimit) lines.pop_front();
}

void EntryStore::DropNewest(int count) {
    if (count > 0 && !lines.empty()) lines.pop_back();
}

void EntryStore::CaptureSystemState() {
    ByteStreamWriter writer(largestSnapshot, streamHeader);
    writer.WriteBool(true);
    SystemApi::WriteState(writer);
    const auto written = writer.Written();
    coreState.assign(written.begin(), written.end());
}

bool EntryStore::ReadSystemState(ByteStreamReader& reader) {
    if (!reader.Read<bool>()) return false;
    SystemApi::ReadState(*ReaderOf(reader.Read<Bytes>()));
    // Later captures copy coreState, so it has to follow what was just read.
    CaptureSystemState();
    return true;
}

std::size_t EntryStore::CaptureCurrent() {
    present = Capture(false);
    return present.state->size();
}

void EntryStore::CopySpareToCurrent() {
    if (spare.state) present = spare;
}

// Checkpoints.

std::int64_t EntryStore::NewestCheckpoint() const {
    // Asked from the newest to the oldest: a pending one was taken after the one returned to, and
    // both are newer than the list. 0 stands for none.
    if (pendingCheckpoint) return pendingCheckpoint->number;
    if (rollbackCheckpoint) return rollbackCheckpoint->number;
    return checkpoints.empty() ? 0 : checkpoints.back().number;
}

void EntryStore::Commit(std::optional<Checkpoint>& held) {
    if (!held) return;
    checkpoints.push_back(std::move(*held));
    held.reset();
    TrimCheckpoints();
}

void EntryStore::TrimCheckpoints() {
    if (checkpoints.size() >= checkpointLimit) checkpoints.pop_front();
}

void EntryStore::CommitAll() {
    // The one returned to is older than the pending one, so it goes first and the numbers in the
    // list keep rising.
    CommitRestored();
    CommitPending();
}

void EntryStore::TakeCheckpoint(bool asPending) {
    CommitRestored();
    Checkpoint taken{Capture(), ++lastCheckpointNumber};
    // An earlier pending one has to be in the list before the new one takes its place or is put
    // behind it.
    CommitPending();
    if (asPending)
        pendingCheckpoint = std::move(taken);
    else
        checkpoints.push_back(std::move(taken));
}

void EntryStore::CommitPendingAfter(const Line& kept) {
    // The held ones are put into the list first so that the comparison catches them, too. If the
    // kept line has number 4 and the checkpoints are 3, 4 and a pending 5, then 3 and 4 stay.
    CommitAll();
    std::erase_if(checkpoints, [&](const Checkpoint& taken) { return taken.number > kept.checkpoint; });
}

void EntryStore::GoBackTo(std::size_t index) {
    CommitPendingAfter(lines[index]);
    // The line at the index goes as well; RestorePrevious has it recorded anew at the end of its
    // load.
    lines.erase(lines.begin() + static_cast<std::ptrdiff_t>(index), lines.end());
}

// Saves.

Bytes EntryStore::WriteRecords() const {
    if (!present.state) return {};
    ByteStreamWriter writer(std::numeric_limits<std::int32_t>::max(), streamHeader);
    writer.CopyFrom(*present.state);
    writer.WriteInt32(static_cast<std::int32_t>(checkpoints.size()));
    // Only the newest one is saved, whatever the count says: with five of them, 5 is written and
    // one follows. ReadCheckpoint accordingly reads one for any count above 0.
    if (!checkpoints.empty()) writer.Value(checkpoints.back());
    const auto written = writer.Written();
    return {written.begin(), written.end()};
}

EntryLine EntryStore::GetEntry(std::span<const std::uint8_t> saved) {
    if (!HasInstance()) return {};
    ByteStreamReader reader(saved);
    SystemApi::SkipState(reader);
    return ReadOwnState(reader);
}

EntryLine EntryStore::GetEntryAt(int index) {
    return With<EntryStore>(EntryLine(), [index](EntryStore& store) {
        return IsValidEntry(index) ? GetEntry(*At(store.lines, index).state) : EntryLine();
    });
}

// Going back.

void EntryStore::LoadAsync(Bytes state) { BeginRestore(std::move(state), &SystemApi::ReadState); }

void EntryStore::BeginRestore(Bytes state, void (*readCore)(ByteStreamReader&)) {
    try {
        restoreReader = ReaderOf(std::move(state));
        // Leaves the reader at the start of the line, where LoadAsync goes on.
        readCore(*restoreReader);
    } catch (...) {
        // After a failure LoadAsync finds no reader and does nothing, instead of going on from
        // somewhere in the middle.
        restoreReader = nullptr;
        throw;
    }
}

Task<> EntryStore::LoadAsync(bool asLine) {
    // Taken out of the member, so a second call has nothing to restore.
    const SharedReader reader = std::exchange(restoreReader, nullptr);
    if (!reader) co_return;
    const ScopedCount untilTheEnd(restores);  // whatever happens: others wait for it

    line = ReadOwnState(*reader);
    lineRecorded = false;
    GameMain::UpdateWindowTitle(line.label);
    SystemApi::ReloadSlots();
    co_await GameApi::RestoreAsync(reader);
    if (Story::sound) Story::sound->TakeVoiceHistory();  // voices that go on; the line has them already

    // What has been read so far is the state itself. In a save the checkpoint lies behind it, so
    // this has to come before ReadCheckpoint, or present would contain it.
    const auto passed = reader->Passed();
    present = {SystemApi::GetSlotNames(), line.id,
               std::make_shared<const Bytes>(passed.begin(), passed.end())};
    // States from the history end here and leave the checkpoints alone; a save replaces them. It
    // comes before the line is recorded, so that the line gets the new checkpoint's number.
    if (reader->Remaining() > 0) ReadCheckpoint(*reader);
    if (asLine && line.id >= 0)
        PushStateRecord(true);
    else
        lineRecorded = line.id == GameApi::GetItemLineId();  // then its voices are not the next one's
}

void EntryStore::ReadCheckpoint(ByteStreamReader& saved) {
    checkpoints.clear();
    if (saved.Read<std::int32_t>() > 0)
        checkpoints.push_back({saved.Read<EntryRecord>(), ++lastCheckpointNumber});
}

bool EntryStore::RestorePrevious() {
    // The last line is the present one, so going back takes at least two.
    if (lines.size() < 2) return false;
    const std::size_t previous = lines.size() - 2;
    // This copy of the pointer keeps the bytes alive when GoBackTo erases the line.
    const auto state = lines[previous].state;
    GoBackTo(previous);
    BeginRestore(*state, &SystemApi::ReadStateAndRelaunch);
    // Not awaited: the result tells that there was a line to go back to, not that it has been
    // restored.
    LoadAsync(true);
    return true;
}

void EntryStore::Jump(int index) {
    const auto state = At(lines, index).state;
    SystemApi::RequestRestore(*state, RestoreKind::HistoryJump, false);
    GoBackTo(static_cast<std::size_t>(index));
}

void EntryStore::ReturnToCheckpoint() {
    if (checkpoints.empty()) return;
    // Held outside the list until the next checkpoint or step back commits it; until then
    // NewestCheckpoint still reports its number. Lines that carry this number or a higher one were
    // recorded after it and go below: for checkpoint 4, those with 3 stay.
    rollbackCheckpoint = std::move(checkpoints.back());
    checkpoints.pop_back();
    pendingCheckpoint.reset();
    keepsCheckpoints = true;
    while (!lines.empty() && lines.back().checkpoint >= rollbackCheckpoint->number) lines.pop_back();
    // The line that it was taken at is still there, unless a saved game began behind it.
    const RestoreKind kind = lines.empty() ? RestoreKind::HistoryJump : RestoreKind::AfterMovie;
    SystemApi::RequestRestore(*rollbackCheckpoint->state, kind, false);
}

void EntryStore::RestorePresentState() {
    // Captured before anything is cleared, since the restore below has to bring back the sound and
    // the objects from it.
    restart = Capture();
    if (Story::sound) Story::sound->Clear();
    if (Story::objects) Story::objects->Clear();
    AssetPreloader::Clear();
    BeginRestore(*restart.state, &SystemApi::ReadStateAndRelaunch);
    // The line is the one that is already there, so it isn't recorded a second time.
    LoadAsync(false);
}

// Static entries.

void EntryStore::PushState(bool asLine) { With<EntryStore>(&EntryStore::PushStateRecord, asLine); }
void EntryStore::CaptureSnapshot(bool asPending) { With<EntryStore>(&EntryStore::TakeCheckpoint, asPending); }
bool EntryStore::IsReady() { return With<EntryStore>(false, &EntryStore::HasCheckpoint); }
int EntryStore::GetRecordCount() { return With<EntryStore>(0, &EntryStore::CountLines); }
void EntryStore::JumpToEntry(int index) { With<EntryStore>(&EntryStore::Jump, index); }
void EntryStore::ResetHistory() { With<EntryStore>(&EntryStore::ResetLines); }
Bytes EntryStore::WriteAll() { return With<EntryStore>(Bytes(), &EntryStore::WriteRecords); }
void EntryStore::TakeLastRecord() { With<EntryStore>(&EntryStore::ReturnToCheckpoint); }
void EntryStore::RestoreState() { With<EntryStore>(&EntryStore::RestorePresentState); }
bool EntryStore::IsRestoring() { return With<EntryStore>(false, &EntryStore::IsGoingBack); }

void EntryStore::Initialise(bool dropAll) {
    With<EntryStore>(&EntryStore::EmptyHistory);
    // Without dropAll the checkpoints and the core state outlive the history.
    if (dropAll) With<EntryStore>(&EntryStore::DropAll);
}

void EntryStore::CaptureRestartPoint() {
    With<EntryStore>([](EntryStore& store) { store.restart = store.Capture(); });
}

std::shared_ptr<const Bytes> EntryStore::GetRestartData() {
    // Null without a store, and also while no restart point has been captured since the history
    // was last emptied.
    return With<EntryStore>(EntryRecord(), &EntryStore::restart).state;
}

}  // namespace mirelane
