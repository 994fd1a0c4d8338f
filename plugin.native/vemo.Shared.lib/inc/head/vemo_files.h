#pragma once

#include <cstdint>
#include <filesystem>

namespace vemo {

/// How the latest operation on a file went.
enum class vemo_FileResult : std::int32_t { success = 0, failed = 1, cannotOpen = 2, notOpen = 4 };

/// What the file classes share: one open file, closed with its holder.
class vemo_FileSystem {
public:
    vemo_FileSystem() = default;
    ~vemo_FileSystem() { Close(); }
    vemo_FileSystem(const vemo_FileSystem&) = delete;
    vemo_FileSystem& operator=(const vemo_FileSystem&) = delete;

    bool IsOpen() const { return descriptor >= 0; }
    /// False when the system reports a late failure.
    bool Close();

    vemo_FileResult result = vemo_FileResult::success;

protected:
    /// Notes the result, and answers `well`.
    bool Note(bool well, vemo_FileResult otherwise);
    /// The same for a read or a write, whose failure is -1.
    std::int64_t NotePassed(std::int64_t count);

    int descriptor = -1;
};

class vemo_FsLoad : public vemo_FileSystem {
public:
    /// Closes an earlier file first. Only regular files open.
    bool Open(const char* path);
    bool Close();
    /// The number of bytes read, fewer than asked for at the end of the file; -1 on failure.
    std::int64_t Read(void* buffer, std::int64_t offset, std::int64_t size);

    std::int64_t size = 0;  // of the open file
};

/// Writes a new version of a file beside the earlier one, which stays whole until `Close` replaces it.
class vemo_FsSave : private vemo_FileSystem {
public:
    using vemo_FileSystem::result;

    ~vemo_FsSave() { Discard(); }

    bool Open(const char* path);
    /// The number of bytes written since `Open`; -1 on failure.
    std::int64_t Write(const void* data, std::int64_t size);
    /// Puts the new version in place. When that fails, or without this call, the earlier one stays.
    bool Close();

    bool Delete(const char* path);
    /// Whether a file of this name is a new version that was never finished.
    static bool IsUnfinished(const std::filesystem::path& path);

private:
    bool OpenBeside(const char* path);
    void Discard();

    std::filesystem::path target, unfinished;
};

}  // namespace vemo
