#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/assets/files.h"
#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/platform/loading_task_tracker.h"

namespace mirelane {

/// One read or write at a time, of which the tracker knows while it waits. An error goes to whoever awaits
/// the task. It is given up when the next one begins, or when the request goes.
class FileRequest {
public:
    FileRequest() = default;
    FileRequest(const FileRequest&) = delete;
    ~FileRequest() { Cancel(); }

    bool IsBusy() const { return task.IsRunning(); }
    /// 1 once it has ended well, otherwise 0.
    float Progress() const { return progress; }
    const std::string& Path() const { return path; }
    /// Whoever awaits the task ends with it.
    void Cancel() { task.Stop(); }

protected:
    void Begin(const std::string& file);

    Task<> task;
    float progress = 0;

private:
    std::string path;
};

class FileReadRequest : public FileRequest {
public:
    /// Raises an error for a file that is missing.
    static std::int64_t GetFileLength(std::string_view path) { return Files::Length(path); }

    // What lies beyond the file's end reads as zeros.
    Task<> ReadAllAsync(const std::string& file, std::int64_t offset, std::int32_t size);
    void Read(const std::string& file, std::int64_t offset, std::int32_t size);
    /// What the last read brought that ended well.
    Bytes& Data() { return data; }

    /// A whole file, for those who need no request to look at.
    static Task<Bytes> ReadAllAsync(std::string file);

private:
    Task<> ReadOnWorker(std::string file, std::int64_t offset, std::size_t size);

    Bytes data;
};

/// Reads through the plug-in; such reads take turns. A file that doesn't open changes nothing.
class NativeFileReadRequest : public FileRequest {
public:
    static std::int64_t GetFileLength(std::string_view path) { return Files::Length(path); }

    Task<> ReadAllAsync(const std::string& file, std::int32_t offset, std::int32_t size);
    Bytes& Data() { return data; }

private:
    Task<> ReadInSlot(std::string file, std::int32_t offset, std::int32_t size);

    Bytes data;
};

/// Creates or replaces a file with `count` of the bytes from `offset` on; without a count, all the rest.
class FileWriteRequest : public FileRequest {
public:
    Task<> WriteAllAsync(const std::string& file, std::span<const std::uint8_t> bytes,
                         std::int32_t offset = 0, std::int64_t count = 0);
    void Write(const std::string& file, std::span<const std::uint8_t> bytes, std::int32_t offset = 0,
               std::int64_t count = 0);

private:
    Task<> WriteOnWorker(std::string file, Bytes bytes);
};

}  // namespace mirelane
