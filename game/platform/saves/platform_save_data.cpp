/*
 * Writes, reads, deletes and sets aside save files, one queued operation at a time. The
 * asynchronous methods wrap their work in a function and hand it to Begin; Run waits for its turn,
 * executes it on a worker and keeps the outcome in `last`, which the getters report. The plug-in
 * answers through callbacks, and Receive gathers their answers into a result. Awake must come
 * first, since it sets the folder and the callbacks.
 */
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

/// Only a name that is certainly free counts as such.
bool IsThere(const std::string& path) {
    std::error_code unknown;
    // Looks at the link itself, so a link to nowhere still counts as there. An error such as a
    // denied access gives another type than not_found, and so counts as there too.
    return std::filesystem::symlink_status(path, unknown).type() != std::filesystem::file_type::not_found;
}

// The plug-in answers inside its call, on the thread that made it.
thread_local SaveDataResult* receiving = nullptr;

void OnData(const std::uint8_t* bytes, std::int32_t size) {
    // The bytes are copied during the call. An answer of size 0 leaves the data empty.
    if (receiving && size > 0) receiving->data.assign(bytes, bytes + size);
}
void OnResult(std::int32_t code, std::int32_t size) {
    if (!receiving) return;
    receiving->code = code;
    receiving->size = size;
}

template <class Call>
SaveDataResult Receive(Call&& call) {
    // Whatever the callbacks don't fill in keeps its default value.
    SaveDataResult result;
    const ScopedValue<SaveDataResult*> here(receiving, &result);
    call();
    return result;
}

/// A place behind all operations that have begun, for as long as this lives.
class Turn {
public:
    // Takes the highest number plus one: behind 3 and 4 comes 5, and an empty set starts at 0. The
    // iterator stays valid while other turns come and go, as a set doesn't move its elements.
    explicit Turn(std::set<int>& all)
        : all(all), own(all.insert(all.end(), all.empty() ? 0 : *all.rbegin() + 1)) {}
    Turn(const Turn&) = delete;
    ~Turn() { all.erase(own); }
    // The lowest number is served. If the middle one of 0, 1 and 2 is given up, its destructor
    // removes it and 2 follows directly on 0.
    bool HasCome() const { return own == all.begin(); }

private:
    std::set<int>& all;
    std::set<int>::iterator own;
};

}  // namespace

void PlatformSaveData::Awake() {
    // Not the folder of the saves itself, which may be cleared away while the game runs.
    if (CheckInstance()) lock.emplace(Files::CurrentFolder());
    baseDirectory = PathUtil::CombineAll({Files::CurrentFolder(), saveFolder, subfolder});
    VemoNative::SaveDataCallback(OnData, OnResult);
}

void PlatformSaveData::Start() { std::filesystem::create_directories(baseDirectory); }

void PlatformSaveData::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    // Gives up the lock now rather than when the object itself is destroyed.
    lock.reset();
}

std::string PlatformSaveData::PathOf(const std::string& name) const {
    return PathUtil::Combine(baseDirectory, name);
}

Task<SaveDataResult> PlatformSaveData::Begin(std::string name, Operation operation) {
    // Without an instance the operation doesn't run, and the caller gets a default result.
    if (!HasInstance()) co_return SaveDataResult{};
    co_return co_await Instance()->Run(std::move(name), std::move(operation));
}

Task<SaveDataResult> PlatformSaveData::Run(std::string name, Operation operation) {
    // Lives until the coroutine ends, so the next operation starts only after this one has stored
    // its result.
    const Turn turn(operations);
    co_await Until([&] { return turn.HasCome(); });
    // GetReadData answers null from here until the new result is in; the former code and size stay
    // readable until then.
    last.data = {};
    const std::string path = PathOf(name);
    // Receive runs on the worker too, because the callbacks look for its result on the thread that
    // makes the call.
    SaveDataResult result = co_await OnWorker([&] { return Receive([&] { operation(path.c_str()); }); });
    last = result;
    co_return result;
}

Task<SaveDataResult> PlatformSaveData::WriteAsync(std::string name, Bytes data) {
    // The function owns the bytes, which may have to wait for other operations before they are
    // written.
    return Begin(std::move(name), [data = std::move(data)](const char* path) {
        std::error_code ignored;  // the write tells of it
        // Done for each write, since the folder may have been removed after Start.
        std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
        VemoNative::SaveDataWrite(path, data.data(), static_cast<std::int32_t>(data.size()));
    });
}

Task<SaveDataResult> PlatformSaveData::ReadAsync(std::string name) {
    return Begin(std::move(name), [](const char* path) { VemoNative::SaveDataRead(path); });
}

Task<SaveDataResult> PlatformSaveData::DeleteAsync(std::string name) {
    return Begin(std::move(name), [](const char* path) { VemoNative::SaveDataDelete(path); });
}

Task<SaveDataResult> PlatformSaveData::SetAsideAsync(std::string name) {
    return Begin(std::move(name), [](const char* path) {
        std::string aside;
        std::error_code error;
        int number = 1;
        // Tries .unread1, .unread2 and so on until a name is free, so files set aside earlier are
        // kept.
        do aside = path + (".unread" + std::to_string(number++));
        while (std::filesystem::exists(std::filesystem::symlink_status(aside, error)));
        std::filesystem::rename(path, aside, error);
        constexpr int failed = 5;
        const bool isGone = error == std::errc::no_such_file_or_directory;  // so that nothing is replaced
        // No plug-in call is made here, so the callback is called by hand to let Receive pick up
        // the outcome. A file that is already gone counts as success.
        OnResult(error && !isGone ? failed : 0, 0);
    });
}

SaveDataResult PlatformSaveData::Read(const std::string& name) {
    return With<PlatformSaveData>(SaveDataResult{}, [&](PlatformSaveData& bridge) {
        // Reads on the calling thread without taking a turn, and leaves its result in `last` like
        // the queued operations.
        return bridge.last = Receive([&] { VemoNative::SaveDataRead(bridge.PathOf(name).c_str()); });
    });
}

void PlatformSaveData::Unmount() {
    if (HasInstance()) VemoNative::SaveDataUnmount();
}

bool PlatformSaveData::IsBusy() {
    // Operations that still wait for their turn count as well, not just the running one.
    return With<PlatformSaveData>(false, [](auto& bridge) { return !bridge.operations.empty(); });
}
bool PlatformSaveData::Exists(const std::string& name) {
    return With<PlatformSaveData>(false, [&](auto& bridge) { return IsThere(bridge.PathOf(name)); });
}
bool PlatformSaveData::IsTaken() {
    return With<PlatformSaveData>(false, [](auto& bridge) { return bridge.lock && bridge.lock->IsTaken(); });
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
        // Null stands for no bytes as well as for no instance. The pointer leads into `last`,
        // whose data the next operation clears, so the bytes must be used or copied before that.
        return bridge.last.data.empty() ? nullptr : &bridge.last.data;
    });
}

}  // namespace mirelane
