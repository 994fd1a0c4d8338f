/*
 * Writes, reads and deletes save files on the calling thread, and answers through two callbacks
 * instead of return values. Each of these operations reports one result, and a read passes on its
 * bytes before it reports success. Callbacks that are null are skipped, so they have to be set
 * before the first operation whose answer matters.
 */
#include <limits>
#include <memory>
#include <new>

#include "vemo_exports.h"
#include "vemo_files.h"

namespace vemo {
namespace {

enum class Result : std::int32_t { success = 0, notOpened = 2, failed = 5 };

vemo_DataCallback dataCallback = nullptr;
vemo_ResultCallback resultCallback = nullptr;

void Report(Result result, std::int64_t size) {
    if (resultCallback) resultCallback(static_cast<std::int32_t>(result), static_cast<std::int32_t>(size));
}

Result Write(const char* path, const std::uint8_t* data, std::int32_t size) {
    vemo_FsSave file;
    if (!file.Open(path)) return Result::notOpened;
    // Close is what puts the new file in the old one's place, so success needs both steps.
    return file.Write(data, size) >= 0 && file.Close() ? Result::success : Result::failed;
}

Result Delete(const char* path) {
    // Opening it first tells a path without a readable regular file from a deletion that failed.
    if (!vemo_FsLoad().Open(path)) return Result::notOpened;
    return vemo_FsSave().Delete(path) ? Result::success : Result::failed;
}

}  // namespace
}  // namespace vemo

using namespace vemo;

void vemo_SaveDataCallback(vemo_DataCallback data, vemo_ResultCallback result) {
    dataCallback = data;
    resultCallback = result;
}

void vemo_SaveDataWrite(const char* path, const std::uint8_t* data, std::int32_t size) {
    Report(Write(path, data, size), size);
}

void vemo_SaveDataRead(const char* path) {
    vemo_FsLoad file;
    if (!file.Open(path)) return Report(Result::notOpened, 0);

    // The callbacks count in 32 bits.
    const bool fits = file.size <= std::numeric_limits<std::int32_t>::max();
    // Null when the file is too large or the memory runs out. An empty file still gets a pointer,
    // reads 0 of 0 bytes and succeeds.
    const std::unique_ptr<std::uint8_t[]> bytes(fits ? new (std::nothrow) std::uint8_t[file.size] : nullptr);
    if (!bytes || file.Read(bytes.get(), 0, file.size) != file.size) return Report(Result::failed, file.size);

    // The bytes are freed on return, so the receiver has to copy what it wants to keep.
    if (dataCallback) dataCallback(bytes.get(), static_cast<std::int32_t>(file.size));
    Report(Result::success, file.size);
}

void vemo_SaveDataDelete(const char* path) { Report(Delete(path), 0); }

void vemo_SaveDataUnmount() {}

bool vemo_SetSaveDataThumbnail(std::int32_t, const std::uint8_t*, std::int32_t, std::int32_t, std::int32_t) {
    return true;
}
