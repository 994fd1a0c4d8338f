#include "game/platform/saves/system_data_saver.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/saves/platform_save_data.h"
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

bool SystemDataSaver::IsBusy() { return With<SystemDataSaver>(false, &SystemDataSaver::busy); }

bool SystemDataSaver::HasChanges() { return Reach() && !IsOnDisk(SaveDataBlock().CollectSystemData()); }

bool SystemDataSaver::SaveIfChanged() {
    return With<SystemDataSaver>(false, [](SystemDataSaver& saver) {
        if (!saver.WriteSystemDataIfChanged()) return false;
        saver.WriteDisplaySettings();
        return true;
    });
}

bool SystemDataSaver::WriteSystemDataIfChanged() {
    if (busy) return false;
    Bytes systemData = SaveDataBlock().CollectSystemData();
    if (IsOnDisk(systemData)) return false;
    Save(std::move(systemData));
    return true;
}

void SystemDataSaver::WriteDisplaySettings() const {
    if (displayFileName.empty()) return;
    const SaveDataBlock block;
    PlatformSaveData::WriteAsync(displayFileName, block.Write(block.CollectDisplaySettings()));
}

Task<> SystemDataSaver::Save(Bytes systemData) {
    const ScopedValue busyNow(busy, true);
    const SaveDataResult result =
        co_await PlatformSaveData::WriteAsync(fileName, SaveDataBlock().Write(systemData));
    if (result.code == 0)
        SystemManager::SetLastSavedSystemData(std::move(systemData));
    else
        Log::Warning("the system data were not saved: code " + std::to_string(result.code), this);
}

void SystemDataSaver::Load() {
    With<SystemDataSaver>([](SystemDataSaver& saver) {
        const ScopedValue busyNow(saver.busy, true);
        SaveDataBlock().ReadSystemData(PlatformSaveData::Read(saver.fileName).data);
        if (!saver.displayFileName.empty())
            SaveDataBlock().ReadDisplaySettings(PlatformSaveData::Read(saver.displayFileName).data);
    });
}

void SystemDataSaver::StartLoad() {
    With<SystemDataSaver>([](SystemDataSaver& saver) {
        if (!saver.busy) saver.LoadAsync();
    });
}

Task<> SystemDataSaver::LoadAsync() {
    const ScopedValue busyNow(busy, true);
    const SaveDataResult system = co_await PlatformSaveData::ReadAsync(fileName);
    SaveDataBlock().ReadSystemData(system.data);
    if (displayFileName.empty()) co_return;
    const SaveDataResult display = co_await PlatformSaveData::ReadAsync(displayFileName);
    SaveDataBlock().ReadDisplaySettings(display.data);
}

}  // namespace mirelane
