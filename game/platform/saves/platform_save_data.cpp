#include "game/platform/saves/platform_save_data.h"

#include <filesystem>

#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
namespace {

const Registered<PlatformSaveData> registeredPlatformSaveData;

constexpr const char* saveFolder = "save";

// The plug-in answers inside its call, on the thread that made it.
thread_local SaveDataResult* receiving = nullptr;

void OnData(const std::uint8_t* bytes, std::int32_t size) {
    if (receiving && size > 0) receiving->data.assign(bytes, bytes + size);
}
void OnResult(std::int32_t code, std::int32_t size) {
    if (!receiving) return;
    receiving->code = code;
    receiving->size = size;
}

template <class Call>
SaveDataResult Receive(Call&& call) {
    SaveDataResult result;
    const ScopedValue<SaveDataResult*> here(receiving, &result);
    call();
    return result;
}

}  // namespace

void PlatformSaveData::Awake() {
    CheckInstance();
    baseDirectory = PathUtil::CombineAll({Files::CurrentFolder(), saveFolder, subfolder});
    VemoNative::SaveDataCallback(OnData, OnResult);
}

void PlatformSaveData::Start() { std::filesystem::create_directories(baseDirectory); }

std::string PlatformSaveData::PathOf(const std::string& name) const {
    return PathUtil::Combine(baseDirectory, name);
}

Task<SaveDataResult> PlatformSaveData::Begin(std::string name, Operation operation) {
    if (!HasInstance()) co_return SaveDataResult{};
    co_return co_await Instance()->Run(std::move(name), std::move(operation));
}

Task<SaveDataResult> PlatformSaveData::Run(std::string name, Operation operation) {
    const ScopedCount oneMore(waitingOrRunning);
    co_await Until([this] { return !running; });
    const ScopedValue now(running, true);
    last.data = {};
    const std::string path = PathOf(name);
    SaveDataResult result = co_await OnWorker([&] { return Receive([&] { operation(path.c_str()); }); });
    last = result;
    co_return result;
}

Task<SaveDataResult> PlatformSaveData::WriteAsync(std::string name, Bytes data) {
    return Begin(std::move(name), [data = std::move(data)](const char* path) {
        VemoNative::SaveDataWrite(path, data.data(), static_cast<std::int32_t>(data.size()));
    });
}

Task<SaveDataResult> PlatformSaveData::ReadAsync(std::string name) {
    return Begin(std::move(name), [](const char* path) { VemoNative::SaveDataRead(path); });
}

Task<SaveDataResult> PlatformSaveData::DeleteAsync(std::string name) {
    return Begin(std::move(name), [](const char* path) { VemoNative::SaveDataDelete(path); });
}

SaveDataResult PlatformSaveData::Read(const std::string& name) {
    return With<PlatformSaveData>(SaveDataResult{}, [&](PlatformSaveData& bridge) {
        return bridge.last = Receive([&] { VemoNative::SaveDataRead(bridge.PathOf(name).c_str()); });
    });
}

void PlatformSaveData::Unmount() {
    if (HasInstance()) VemoNative::SaveDataUnmount();
}

bool PlatformSaveData::IsBusy() {
    return With<PlatformSaveData>(false, [](auto& bridge) { return bridge.waitingOrRunning > 0; });
}
std::string PlatformSaveData::GetBaseDirectory() {
    return With<PlatformSaveData>(std::string(), &PlatformSaveData::baseDirectory);
}
std::int32_t PlatformSaveData::GetLastResult() {
    return With<PlatformSaveData>(-1, [](auto& bridge) { return bridge.last.code; });
}
std::int32_t PlatformSaveData::GetLastSize() {
    return With<PlatformSaveData>(0, [](auto& bridge) { return bridge.last.size; });
}
const Bytes* PlatformSaveData::GetReadData() {
    return With<PlatformSaveData>(static_cast<const Bytes*>(nullptr), [](auto& bridge) -> const Bytes* {
        return bridge.last.data.empty() ? nullptr : &bridge.last.data;
    });
}

}  // namespace mirelane
