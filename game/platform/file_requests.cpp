#include "game/platform/file_requests.h"

#include <filesystem>
#include <fstream>

#include "engine/tasks/waits.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
namespace {

const Registered<LoadingTaskTracker> registered;

[[noreturn]] void Fail(const char* what, const std::string& path) {
    throw Error(std::string(what) + " " + path + ": " + std::strerror(errno));
}

}  // namespace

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

std::int64_t FileReadRequest::GetFileLength(const std::string& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    if (error) throw Error("no length of " + path + ": " + error.message());
    return static_cast<std::int64_t>(size);
}

Bytes FileReadRequest::Read(const std::string& path, std::int64_t offset, std::int32_t size) {
    if (size < 0) throw ArgumentError("a file can't be read for " + std::to_string(size) + " bytes");
    std::ifstream file(path, std::ios::binary);
    if (!file || !std::filesystem::is_regular_file(path)) Fail("can't open", path);
    Bytes bytes(static_cast<std::size_t>(size));
    file.seekg(offset);
    file.read(reinterpret_cast<char*>(bytes.data()), size);
    if (file.bad()) Fail("can't read", path);
    return bytes;
}

Task<Bytes> FileReadRequest::ReadAllAsync(std::string path, std::int64_t offset, std::int32_t size) {
    const LoadingScope loading(path);
    co_return co_await OnWorker([&] { return Read(path, offset, size); });
}

Task<Bytes> FileReadRequest::ReadAllAsync(std::string path) {
    const LoadingScope loading(path);
    co_return co_await OnWorker([&] {
        const std::int64_t size = GetFileLength(path);
        if (size > INT32_MAX) throw Error(path + " is too large to be read at once");
        return Read(path, 0, static_cast<std::int32_t>(size));
    });
}

void FileWriteRequest::Write(const std::string& path, std::span<const std::uint8_t> bytes) {
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    if (!file) Fail("can't open", path);
    file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!file.flush()) Fail("can't write", path);
}

Task<> FileWriteRequest::WriteAllAsync(std::string path, Bytes bytes) {
    const LoadingScope loading(path);
    co_await OnWorker([&] { Write(path, bytes); });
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
    co_await Until([] { return VemoNative::FileLoadIsFinish(slot); });
    VemoNative::FileLoadClose(slot);
    co_return open.bytes;
}

}  // namespace mirelane
