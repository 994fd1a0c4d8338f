// What the core keeps of a scene's files: its texts, the scripts of its threads, and their part of a
// snapshot.
#include "game/core/game_api.h"
#include "game/core/system_core.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/resources/table_record_source.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

// Counts text loads as well as the scene's own table, so it stays true until the last of several
// overlapping loads is over.
bool SystemCore::IsTableLoading() const { return textLoads > 0 || (tableSource && tableSource->IsBusy()); }

void SystemCore::RequestTableLoadByName(const std::string& fileName) {
    if (!fileName.empty()) LoadTexts(TableRecordSource::GetStreamingPath(fileName));
}

/// Apart from the scene's file, so that its scripts stay at hand.
Task<> SystemCore::LoadTexts(std::string path) {
    const ScopedCount loading(textLoads);
    // Only the newest request may deliver. If a second load starts while the first is on its way,
    // the first finds 2 instead of its 1 and drops its texts, whichever finishes first.
    const int request = ++textRequest;
    const auto source = MakeOwned<TableRecordSource>();
    co_await source->LoadStringTableAsync(std::move(path));
    if (request == textRequest) LoadTextTable(std::move(source->strings));
}

void SystemCore::LoadTextTable(StringTable texts) {
    textTable = std::move(texts);
    ++textsTaken;
}

std::string SystemCore::FilterName(std::string_view name) const {
    std::string plain(name);
    // An empty filter would be found at the same place for ever, and the loop would not end.
    if (nameFilter.empty()) return plain;
    // The search goes on where the text was cut, so repeats in a row all go: without "ab", "ababc"
    // becomes "c". A match that only forms across the cut stays: "aabb" becomes "ab".
    for (std::size_t at = 0; (at = plain.find(nameFilter, at)) != std::string::npos;)
        plain.erase(at, nameFilter.size());
    return plain;
}

// The name is written only when the script is found; otherwise the caller's stays as it was.
std::optional<Bytes> SystemCore::FindScript(std::uint32_t recordId, std::string& name) const {
    if (!tableSource) return std::nullopt;
    auto script = tableSource->GetRecordById(recordId);
    if (script) name = tableSource->GetRecordNameById(recordId);
    return script;
}

bool SystemCore::ApplyRecord(int slot, std::uint32_t recordId, std::uint32_t value) {
    std::string name;
    auto script = FindScript(recordId, name);
    if (!script || !gameState) return false;
    // A slot outside the list is not refused, unlike in ApplyRecordToSlot: it is just not noted
    // here, and the code is still handed on.
    if (slot >= 0 && slot < std::ssize(slots)) At(slots, slot) = {recordId, value, std::move(name)};
    gameState->SetPendingCode(slot, std::move(*script), value);
    return true;
}

bool SystemCore::ApplyRecordToSlot(int slot, std::uint32_t recordId, std::uint32_t value) {
    if (!gameState || !gameState->runtime || slot < 0 || slot >= std::ssize(slots)) return false;
    std::string name;
    auto script = FindScript(recordId, name);
    // The slot is noted only after its thread has started, so a failed start leaves the old entry
    // in place.
    if (!script || !gameState->runtime->StartThread(slot, std::move(*script), value, slot == 0)) return false;
    At(slots, slot) = {recordId, value, std::move(name)};
    return true;
}

void SystemCore::LoadSlot(int index) {
    Slot& slot = At(slots, index);
    // The number 0 marks an empty slot.
    if (slot.recordId == 0) return;
    auto script = FindScript(slot.recordId, slot.name);
    if (!script) throw StateError("there is no script with the number " + std::to_string(slot.recordId));
    GameApi::LoadScript(index, std::move(*script));
}

void SystemCore::ReloadSlots() {
    // Without a source no script can be found, and LoadSlot would throw at the first slot in use.
    if (!tableSource) return;
    for (int i = 0; i < std::ssize(slots); ++i) LoadSlot(i);
}

// Snapshots.

struct SystemCore::SavedState {
    // The names are not saved; LoadSlot looks them up again by number.
    std::vector<std::array<std::uint32_t, 2>> slots;  // script and label
    VariableTable variables;
    bool useCustomFadeColour = false;
    Color fadeColour;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(slots, variables, useCustomFadeColour, fadeColour);
    }
};

void SystemCore::WriteState(ByteStreamWriter& writer) const {
    // The colour is the one the page manager has now, but Take puts it into customFadeColour and
    // not back into the manager.
    SavedState saved{{}, variables, useCustomFadeColour, UiPageManager::GetFadeColour()};
    for (const Slot& slot : slots) saved.slots.push_back({slot.recordId, slot.value});
    writer.Value(saved);
}

void SystemCore::Take(SavedState saved) {
    // The lengths may differ: of 4 saved slots a core with 3 takes the first 3, and slots beyond a
    // shorter list keep what they had.
    for (std::size_t i = 0; i < std::min(slots.size(), saved.slots.size()); ++i) {
        const auto [recordId, value] = saved.slots[i];
        // The old name belongs to another script now.
        if (slots[i].recordId != recordId) slots[i].name.clear();
        slots[i].recordId = recordId;
        slots[i].value = value;
    }
    variables = std::move(saved.variables);
    useCustomFadeColour = saved.useCustomFadeColour;
    customFadeColour = saved.fadeColour;
}

void SystemCore::ReadState(ByteStreamReader& reader, bool apply, bool relaunch) {
    // Copied before Take overwrites the slots, for the comparison at the end.
    const std::vector<Slot> before = slots;
    if (reader.Read<bool>()) {
        // Read even when nothing is applied, since the reader has to get past it to the state that
        // follows.
        auto lineStart = reader.Read<SavedState>();
        if (apply) {
            Take(std::move(lineStart));
            // Has to happen between the two calls of Take, while the core holds the state of the
            // line's start.
            if (Story::history) Story::history->CaptureSystemState();
        }
    }
    auto saved = reader.Read<SavedState>();
    if (!apply) return;
    Take(std::move(saved));
    if (!relaunch) return;
    // Only slots with another script than before the call are loaded. One whose label alone has
    // changed is left alone, and one that is now empty loads nothing.
    for (int i = 0; i < std::ssize(slots); ++i)
        if (At(slots, i).recordId != At(before, i).recordId) LoadSlot(i);
}

}  // namespace mirelane
