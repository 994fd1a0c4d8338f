#include "vemo_files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

namespace vemo {
namespace {

// One name for each file, so that what a killed process leaves behind is replaced by the next save.
constexpr const char* unfinishedExtension = ".unfinished";

std::filesystem::path UnfinishedOf(std::filesystem::path path) { return path += unfinishedExtension; }

/// Repeats a read or a write, which may pass less than it is asked to. The number of bytes passed, or -1.
template <class Pass>
std::int64_t PassAll(std::int64_t size, Pass pass) {
    std::int64_t done = 0;
    while (done < size) {
        const auto passed = pass(done, static_cast<std::size_t>(size - done));
        if (passed < 0 && errno == EINTR) continue;
        if (passed < 0) return -1;
        if (passed == 0) break;
        done += passed;
    }
    return done;
}

/// Makes a rename last through a power cut.
void SyncFolder(const std::filesystem::path& folder) {
    const int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return;
    fsync(descriptor);
    close(descriptor);
}

}  // namespace

bool vemo_FileSystem::Close() {
    const int closed = std::exchange(descriptor, -1);
    return Note(closed < 0 || close(closed) == 0, vemo_FileResult::failed);
}

bool vemo_FileSystem::Note(bool well, vemo_FileResult otherwise) {
    result = well ? vemo_FileResult::success : otherwise;
    return well;
}

std::int64_t vemo_FileSystem::NotePassed(std::int64_t count) {
    return Note(IsOpen(), vemo_FileResult::notOpen) && Note(count >= 0, vemo_FileResult::failed) ? count : -1;
}

bool vemo_FsLoad::Open(const char* path) {
    Close();
    // Without O_NONBLOCK, opening a pipe would wait for its other end.
    descriptor = open(path ? path : "", O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    struct stat status;
    if (!IsOpen() || fstat(descriptor, &status) != 0 || !S_ISREG(status.st_mode)) {
        Close();
        return Note(false, vemo_FileResult::cannotOpen);
    }
    size = status.st_size;
    return true;
}

bool vemo_FsLoad::Close() {
    size = 0;
    return vemo_FileSystem::Close();
}

std::int64_t vemo_FsLoad::Read(void* buffer, std::int64_t offset, std::int64_t count) {
    offset = std::max<std::int64_t>(offset, 0);
    return NotePassed(PassAll(count, [&](std::int64_t done, std::size_t rest) {
        return pread(descriptor, static_cast<char*>(buffer) + done, rest, offset + done);
    }));
}

bool vemo_FsSave::Open(const char* path) {
    Discard();
    return Note(OpenBeside(path), vemo_FileResult::cannotOpen);
}

bool vemo_FsSave::OpenBeside(const char* path) {
    if (!path || !*path) return false;
    std::error_code error;
    target = std::filesystem::absolute(path, error);
    if (const auto status = std::filesystem::status(target, error); std::filesystem::exists(status)) {
        // Replacing a file asks neither what it is nor whether it may be written.
        if (!std::filesystem::is_regular_file(status)) return false;
        if (faccessat(AT_FDCWD, target.c_str(), W_OK, AT_EACCESS) != 0) return false;
        target = std::filesystem::canonical(target, error);  // a save that is a link stays one
        if (error) return false;
    }
    unfinished = UnfinishedOf(target);
    unlink(unfinished.c_str());
    descriptor = open(unfinished.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    return IsOpen();
}

std::int64_t vemo_FsSave::Write(const void* data, std::int64_t size) {
    const auto written = PassAll(size, [&](std::int64_t done, std::size_t rest) {
        return write(descriptor, static_cast<const char*>(data) + done, rest);
    });
    if (written == size || !IsOpen()) return NotePassed(lseek(descriptor, 0, SEEK_CUR));
    Discard();
    result = vemo_FileResult::failed;
    return -1;
}

bool vemo_FsSave::Close() {
    if (!IsOpen()) return false;
    const bool synced = fsync(descriptor) == 0;
    if (!vemo_FileSystem::Close() || !synced || rename(unfinished.c_str(), target.c_str()) != 0) {
        unlink(unfinished.c_str());
        return Note(false, vemo_FileResult::failed);
    }
    SyncFolder(target.parent_path());
    return true;
}

void vemo_FsSave::Discard() {
    if (!IsOpen()) return;
    vemo_FileSystem::Close();
    unlink(unfinished.c_str());
}

bool vemo_FsSave::Delete(const char* path) {
    if (!path || !*path) return Note(false, vemo_FileResult::failed);
    unlink(UnfinishedOf(path).c_str());
    return Note(unlink(path) == 0, vemo_FileResult::failed);
}

bool vemo_FsSave::IsUnfinished(const std::filesystem::path& path) {
    return path.extension() == unfinishedExtension;
}

}  // namespace vemo
