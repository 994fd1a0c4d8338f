/*
 * Turns the state of several owners into one framed block of bytes, writes it to a file and hands
 * it back on loading. SerialiseSystemData fixes the order for both directions, and SaveDataBlock
 * adds version, kind and checksum. A save compares fresh bytes with those SystemManager remembers
 * from the last save or load, and writes only when they differ. While the busy flag is up, neither
 * SaveIfChanged nor StartLoad begins anything. Loading takes the system data first and the
 * optional display file second, so the latter has the last word on render size and full screen.
 */
#include "game/platform/saves/system_data.h"

#include <algorithm>
#include "engine/base/log.h"
#include "game/core/game_variables.h"
#include "game/foundation/crc32.h"
#include "game/foundation/parameters.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/saves/platform_save_data.h"
#include "game/platform/saves/save_file.h"
#include "game/platform/system_manager.h"
#include "game/resources/resource_manager.h"

namespace mirelane {
namespace {

const Registered<SystemDataSaver> registeredSystemDataSaver;

constexpr std::size_t largestPayload = 16 * 1024 * 1024;

/// The installation's data, one owner after the other; the same way in and out.
template <class Stream>
void SerialiseSystemData(Stream& s) {
    // The order of these owners is the format. A missing owner is skipped and leaves no mark in
    // the stream, so reading needs the same owners present as writing did, or later values are
    // taken from the wrong place.
    With<SystemManager>([&](SystemManager& manager) { s.Value(manager); });
    if (ParameterStore* store = Parameters::Store()) s.Value(*store);
    if (auto* variables = StaticSingleton<GameVariables>::Instance()) s.Value(*variables);
    // Reading and writing the marks are two different functions. As the condition depends on
    // Stream, the call that doesn't fit the stream's type is never instantiated.
    if constexpr (std::is_same_v<Stream, ByteStreamReader>)
        ResourceManager::ReadAssetMarks(s);
    else
        ResourceManager::WriteAssetMarks(s);
}

Bytes WriteSystemData() {
    ByteStreamWriter writer(largestPayload, SaveDataBlock().version);
    SerialiseSystemData(writer);
    return {writer.Written().begin(), writer.Written().end()};
}

bool IsOnDisk(const Bytes& systemData) {
    // Before anything was loaded or saved the remembered bytes are empty, so the first payload
    // with content counts as changed.
    return std::ranges::equal(systemData, SystemManager::GetLastSavedSystemData());
}

}  // namespace

Bytes SaveDataBlock::Write(std::span<const std::uint8_t> payload) const {
    // The extra 32 bytes are room for what stands in front of the payload: kind and checksum take
    // 4 bytes each, and the version goes in as the writer's header.
    ByteStreamWriter writer(payload.size() + 32, version);
    writer.Value(kind, Crc32::OfBytes(payload));
    writer.WriteBytes(payload);
    return Filled(writer);
}

Bytes SaveDataBlock::Read(std::span<const std::uint8_t> block) const {
    if (block.empty()) return {};
    try {
        ByteStreamReader reader(block);
        // Kind, checksum and payload are read in the order in which Write puts them. Declarators
        // of one declaration are evaluated from left to right, so the two numbers can't change
        // places.
        const auto storedKind = reader.Read<std::uint32_t>(), checksum = reader.Read<std::uint32_t>();
        Bytes payload = reader.Read<Bytes>();
        if (storedKind == kind && reader.header == version && checksum == Crc32::OfBytes(payload))
            return payload;
        Log::Info("system data are damaged or of another version");
    } catch (const Error& error) {
        Log::Info(std::string("system data can't be read: ") + error.what());
    }
    // Damage, a foreign kind and an empty stored payload all look the same to the caller.
    return {};
}

bool SaveDataBlock::ReadSystemData(std::span<const std::uint8_t> block) const {
    Bytes payload = Read(block);
    if (payload.empty()) return false;
    // An older or newer game may have stored less. What was read until then counts.
    const auto read = [&] {
        ByteStreamReader reader(payload);
        SerialiseSystemData(reader);
    };
    if (!Guard(nullptr, read)) return false;
    // Reached only when the whole payload was read. It is remembered without its frame, because
    // IsOnDisk compares it with the unframed bytes of WriteSystemData.
    SystemManager::SetLastSavedSystemData(std::move(payload));
    return true;
}

bool SaveDataBlock::ReadDisplaySettings(std::span<const std::uint8_t> block) const {
    const Bytes payload = Read(block);
    ByteStreamReader reader(payload, false);
    Vector2 size;
    bool fullscreen = false;
    // The payload may be empty here, when Read has refused the block. Nothing is applied until
    // both values were read.
    if (!reader.Value(size, fullscreen)) return false;
    // The size goes first, since a change of mode works out the window from the render size.
    // During a load the saver is busy, which keeps the change of mode from starting a save.
    SystemManager::SetRenderSize(size);
    SystemManager::ChangeFullscreen(fullscreen);
    return true;
}

void SystemDataSaver::Describe(Description& d) {
    d.Field("fileName", &SystemDataSaver::fileName);
    d.Field("displayFileName", &SystemDataSaver::displayFileName);
}

void SystemDataSaver::Awake() {
    CheckInstance();
    if (fileName.empty()) throw StateError(ToText() + " has no name for its file");
}

bool SystemDataSaver::IsBusy() { return With<SystemDataSaver>(false, &SystemDataSaver::busy); }

// Serialises everything on each call just to compare it, so it costs about as much as preparing a
// save.
bool SystemDataSaver::HasChanges() { return Reach() && !IsOnDisk(WriteSystemData()); }

bool SystemDataSaver::SaveIfChanged() {
    return With<SystemDataSaver>(false, [](SystemDataSaver& saver) {
        // Render size and mode are also part of the system data. A change to them therefore shows
        // up here, and the display file needs no comparison of its own.
        if (!saver.WriteSystemDataIfChanged()) return false;
        saver.WriteDisplaySettings();
        return true;
    });
}

bool SystemDataSaver::WriteSystemDataIfChanged() {
    if (busy) return false;
    Bytes systemData = WriteSystemData();
    if (IsOnDisk(systemData)) return false;
    Save(std::move(systemData));
    return true;
}

void SystemDataSaver::WriteDisplaySettings() const {
    if (displayFileName.empty()) return;
    constexpr std::size_t room = 64;
    ByteStreamWriter writer(room, SaveDataBlock().version);
    writer.Value(SystemManager::GetRenderSize(), SystemManager::IsFullscreen());
    PlatformSaveData::WriteAsync(displayFileName, SaveDataBlock().Write(writer.Written()));
}

Task<> SystemDataSaver::Save(Bytes systemData) {
    // Lowers the flag again on every way out of the coroutine, by an exception too.
    const ScopedValue busyNow(busy, true);
    const SaveDataResult result =
        co_await PlatformSaveData::WriteAsync(fileName, SaveDataBlock().Write(systemData));
    // The bytes are remembered only after a successful write. After a failure the old ones stay,
    // so the next SaveIfChanged still sees a difference and tries again.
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
