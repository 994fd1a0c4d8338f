#pragma once

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// A load or a write that is under way.
struct LoadingTask {
    std::string path;
    bool isFile = true;  // false for a bundle, which may come from memory
};

/// Knows what is being loaded: some loads wait until nothing is, and the status display shows it.
class LoadingTaskTracker final : public SingletonBehaviour<LoadingTaskTracker> {
public:
    static int PendingCount();
    static std::vector<LoadingTask> Tasks();

    void Awake() override { CheckInstance(); }

private:
    friend class LoadingScope;
    std::vector<const LoadingTask*> tasks;
};

/// Stands in the tracker's list for as long as it lives, whichever way the load ends.
class LoadingScope {
public:
    explicit LoadingScope(std::string path, bool isFile = true);
    LoadingScope(const LoadingScope&) = delete;
    ~LoadingScope();

private:
    LoadingTask task;
    Ref<LoadingTaskTracker> tracker;
};

/// `Files::Read` and `Files::Write` on a worker. To give one up, stop its task.
namespace FileReadRequest {

Task<Bytes> ReadAllAsync(std::string path, std::int64_t offset, std::int32_t size);
/// The whole file.
Task<Bytes> ReadAllAsync(std::string path);

}  // namespace FileReadRequest

namespace FileWriteRequest {

Task<> WriteAllAsync(std::string path, Bytes bytes);

}  // namespace FileWriteRequest

/// The same reading through the plug-in, of which one may run at a time. A file that doesn't open gives
/// nothing.
namespace NativeFileReadRequest {

Task<Bytes> ReadAllAsync(std::string path, std::int32_t offset, std::int32_t size);

}  // namespace NativeFileReadRequest

}  // namespace mirelane
