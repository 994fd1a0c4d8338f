/*
 * Saves and loads the system data in step with a count of running tasks and a note of what the
 * last load found. A save remembers its bytes in SystemManager before it writes them, and a
 * failure clears them again, so empty remembered bytes mean that a save is still owed. Load and
 * LoadAsync pass what they read to TakeOver, whose verdict decides whether Write must first move
 * an unreadable file out of the way.
 */
#include "game/platform/saves/system_data_saver.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<SystemDataSaver> registeredSystemDataSaver;

bool IsOnDisk(const Bytes& systemData) {
    return std::ranges::equal(systemData, SystemManager::GetLastSavedSystemData());
}

}  // namespace

void SystemDataSaver::Describe(Description& d) {
    d.Field("fileName", &SystemDataSaver::fileName);
    d.Field("displayFileName", &SystemDataSaver::displayFileName);
}

void SystemDataSaver::Awake() {
    CheckInstance();
    if (fileName.empty()) throw StateError(ToText() + " has no name for its file");
}

bool SystemDataSaver::IsBusy() {
    // A count and not a flag, because one save can have two writes running, for the system data
    // and for the display file. The saver is idle only when both have ended and the count is back
    // at 0.
    return With<SystemDataSaver>(false, [](auto& saver) { return saver.underWay > 0; });
}

bool SystemDataSaver::HasChanges() { return Reach() && !IsOnDisk(SaveDataBlock().CollectSystemData()); }

bool SystemDataSaver::SaveIfChanged() {
    return With<SystemDataSaver>(false, [](SystemDataSaver& saver) {
        if (!saver.WriteSystemDataIfChanged()) return false;
        saver.WriteDisplaySettings();
        return true;
    });
}

Task<bool> SystemDataSaver::SaveAsync() {
    if (IsBusy()) co_await Until([] { return !IsBusy(); });
    // No save begins when nothing differs from the remembered bytes, so there is nothing to wait
    // for and the answer is true. An earlier save that failed has cleared those bytes, so its data
    // are tried again here.
    if (!SaveIfChanged()) co_return true;
    co_await Until([] { return !IsBusy(); });
    // NoteFailure empties the remembered bytes, for either file, so bytes that are still there
    // mean that both writes went well.
    co_return !SystemManager::GetLastSavedSystemData().empty();
}

bool SystemDataSaver::WriteSystemDataIfChanged() {
    if (underWay > 0) return false;
    Bytes systemData = SaveDataBlock().CollectSystemData();
    if (IsOnDisk(systemData)) return false;
    // Takes a copy, as the original is moved into Write on the next line. From here on HasChanges
    // compares with the data being written, not with the older ones.
    SystemManager::SetLastSavedSystemData(systemData);
    Write(fileName, std::move(systemData));
    return true;
}

void SystemDataSaver::WriteDisplaySettings() {
    if (!displayFileName.empty()) Write(displayFileName, SaveDataBlock().CollectDisplaySettings());
}

// The parameters are values, not references, because the coroutine goes on after its caller has
// returned.
Task<> SystemDataSaver::Write(std::string file, Bytes payload) {
    const ScopedCount oneMore(underWay);
    // An unreadable file is moved away before new data take its name. If that fails, nothing is
    // written and found stays Unreadable, so the next save begins with the same step.
    if (file == fileName && found == Found::Unreadable) {
        const SaveDataResult aside = co_await PlatformSaveData::SetAsideAsync(file);
        if (aside.code != 0) co_return NoteFailure(file, aside.code);
        found = Found::Nothing;
    }
    const SaveDataResult written =
        co_await PlatformSaveData::WriteAsync(file, SaveDataBlock().Write(payload));
    if (written.code != 0) NoteFailure(file, written.code);
}

void SystemDataSaver::NoteFailure(const std::string& file, int code) {
    Log::Warning(file + " was not saved: code " + std::to_string(code), this);
    // A failed display file clears them too: it is written only along with the system data, so
    // these must count as changed for it to get another try.
    SystemManager::SetLastSavedSystemData({});  // the next save tries again
}

void SystemDataSaver::Load() {
    With<SystemDataSaver>([](SystemDataSaver& saver) {
        const ScopedCount now(saver.underWay);
        saver.TakeOver(PlatformSaveData::Read(saver.fileName));
        // A file that exists but gave nothing is read once more, and the second result stands.
        if (saver.found == Found::Unreadable) saver.TakeOver(PlatformSaveData::Read(saver.fileName));
        if (!saver.displayFileName.empty())
            SaveDataBlock().ReadDisplaySettings(PlatformSaveData::Read(saver.displayFileName).data);
    });
}

void SystemDataSaver::StartLoad() {
    With<SystemDataSaver>([](SystemDataSaver& saver) {
        if (saver.underWay == 0) saver.LoadAsync();
    });
}

Task<> SystemDataSaver::LoadAsync() {
    const ScopedCount now(underWay);
    SaveDataResult system = co_await PlatformSaveData::ReadAsync(fileName);
    TakeOver(system);
    if (found == Found::Unreadable) {
        system = co_await PlatformSaveData::ReadAsync(fileName);
        TakeOver(system);
    }
    if (displayFileName.empty()) co_return;
    const SaveDataResult display = co_await PlatformSaveData::ReadAsync(displayFileName);
    SaveDataBlock().ReadDisplaySettings(display.data);
}

void SystemDataSaver::TakeOver(const SaveDataResult& read) {
    // A failed read alone doesn't tell a first start from a damaged file; whether the file exists
    // does.
    if (SaveDataBlock().ReadSystemData(read.data))
        found = Found::Settings;
    else
        found = PlatformSaveData::Exists(fileName) ? Found::Unreadable : Found::Nothing;
}

}  // namespace mirelane
