/*
 * Puts a payload behind a 16-byte frame and takes it out again, and moves system data and display
 * settings between such payloads and their owners. A Collect method gives the bare payload, which
 * must go through Write before Read accepts it. Both reading methods start with Read, so a block
 * of another kind, version or checksum changes no owner. Fields carry no names, so collecting and
 * reading must keep the same order.
 */
#include "game/platform/saves/save_data_block.h"

#include <string>
#include <utility>

#include "engine/base/log.h"
#include "game/core/game_variables.h"
#include "game/foundation/crc32.h"
#include "game/foundation/parameters.h"
#include "game/platform/saves/save_file_header.h"
#include "game/platform/system_manager.h"
#include "game/resources/resource_manager.h"

namespace mirelane {
namespace {

constexpr std::size_t payloadCapacity = 16 * 1024 * 1024;

// One template serves the writer and the reader, so both directions treat the variables alike.
// Without an instance it takes up no bytes at all, so the instance must exist at both times or at
// neither.
void SerialiseGameVariables(auto& stream) {
    if (auto* variables = StaticSingleton<GameVariables>::Instance()) stream.Value(*variables);
}

}  // namespace

// A payload of 20 bytes makes 16 + 20 = 36 bytes, which Filled brings to 64. The checksum covers
// the payload alone, not the zeros behind it.
Bytes SaveDataBlock::Write(std::span<const std::uint8_t> payload) const {
    ByteStreamWriter writer(HeaderSize + payload.size(), version);
    writer.Value(kind, Crc32::OfBytes(payload));
    writer.WriteBytes(payload);
    return Filled(writer);
}

Bytes SaveDataBlock::Read(std::span<const std::uint8_t> block) const {
    // An empty result stands for failure throughout, so a stored payload that is empty can't be
    // told from a damaged block.
    if (block.size() < HeaderSize) return {};
    try {
        ByteStreamReader reader(block);
        const auto storedKind = reader.Read<std::uint32_t>(), checksum = reader.Read<std::uint32_t>();
        Bytes payload = reader.Read<Bytes>();
        if (storedKind == kind && reader.header == version && checksum == Crc32::OfBytes(payload))
            return payload;
    } catch (const Error& error) {
        Log::Info(std::string("system data can't be read: ") + error.what());
    }
    return {};
}

Bytes SaveDataBlock::CollectSystemData() const {
    ByteStreamWriter writer(payloadCapacity, version);
    SystemManager::WriteConfig(writer);
    Parameters::WriteStore(writer);
    SerialiseGameVariables(writer);
    ResourceManager::WriteAssetMarks(writer);
    return {writer.Written().begin(), writer.Written().end()};
}

Bytes SaveDataBlock::CollectDisplaySettings() const {
    ByteStreamWriter writer(payloadCapacity, version);
    writer.Value(SystemManager::GetRenderSize(), SystemManager::IsFullscreen());
    return {writer.Written().begin(), writer.Written().end()};
}

bool SaveDataBlock::ReadSystemData(std::span<const std::uint8_t> block) const {
    Bytes payload = Read(block);
    if (payload.empty()) return false;
    // An older or newer game may have stored less. What was read until then counts.
    const auto read = [&] {
        ByteStreamReader reader(payload);
        SystemManager::ReadConfig(reader);
        Parameters::ReadStore(reader);
        SerialiseGameVariables(reader);
        ResourceManager::ReadAssetMarks(reader);
    };
    // The owners that were read before a failure keep their new values, but the payload isn't
    // remembered as the last one saved.
    if (!Guard(nullptr, read)) return false;
    SystemManager::SetLastSavedSystemData(std::move(payload));
    return true;
}

bool SaveDataBlock::ReadDisplaySettings(std::span<const std::uint8_t> block) const {
    const Bytes payload = Read(block);
    ByteStreamReader reader(payload, false);
    Vector2 size;
    bool fullscreen = false;
    // Both values go into locals first, so half a payload changes neither setting.
    if (!reader.Value(size, fullscreen)) return false;
    SystemManager::SetRenderSize(size);
    SystemManager::ChangeFullscreen(fullscreen);
    return true;
}

}  // namespace mirelane
