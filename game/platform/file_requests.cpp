#include "game/platform/file_requests.h"

#include <algorithm>

#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
static const Registered<LoadingTaskTracker> registeredLoadingTaskTracker;

int LoadingTaskTracker::PendingCount() {
    return With<LoadingTaskTracker>(0, [](auto& tracker) { return static_cast<int>(tracker.tasks.size()); });
}

std::vector<LoadingTask> LoadingTaskTracker::Tasks() {
    return With<LoadingTaskTracker>(std::vector<LoadingTask>(), [](auto& tracker) {
        std::vector<LoadingTask> copies;
        for (const LoadingTask* task : tracker.tasks) copies.push_back(*task);
        return copies;
    });
}

LoadingScope::LoadingScope(std::string path, bool isFile) : task{std::move(path), isFile} {
    if (!LoadingTaskTracker::HasInstance()) return;
    tracker = LoadingTaskTracker::Instance();
    tracker->tasks.push_back(&task);
}

LoadingScope::~LoadingScope() {
    if (tracker) std::erase(tracker->tasks, &task);
}

Task<Bytes> FileReadRequest::ReadAllAsync(std::string path, std::int64_t offset, std::int32_t size) {
    const LoadingScope loading(path);
    if (size < 0) throw ArgumentError("a file can't be read for " + std::to_string(size) + " bytes");
    co_return co_await OnWorker([&] { return Files::Read(path, offset, static_cast<std::size_t>(size)); });
}

Task<Bytes> FileReadRequest::ReadAllAsync(std::string path) {
    const LoadingScope loading(path);
    co_return co_await OnWorker([&] { return Files::Read(path); });
}

Task<> FileWriteRequest::WriteAllAsync(std::string path, Bytes bytes) {
    const LoadingScope loading(path);
    co_await OnWorker([&] { Files::Write(path, bytes); });
}

Task<Bytes> NativeFileReadRequest::ReadAllAsync(std::string path, std::int32_t offset, std::int32_t size) {
    constexpr std::int32_t slot = 0;
    const LoadingScope loading(path);
    if (!VemoNative::FileLoadOpen(slot, path.c_str())) co_return Bytes();

    // The slot is closed before the bytes go, also when this task is ended: the plug-in writes into them.
    struct Slot {
        Bytes bytes;
        ~Slot() { VemoNative::FileLoadClose(slot); }
    } open{Bytes(static_cast<std::size_t>(std::max(size, 0)))};
    VemoNative::FileLoadRequest(slot, open.bytes.data(), offset, size);
    co_await Until([] { return Workers::IsThrough([] { return VemoNative::FileLoadIsFinish(slot); }); });
    VemoNative::FileLoadClose(slot);
    co_return open.bytes;
}

}  // namespace mirelane
