/*
 * Reads and writes files for request objects, on a worker, through a plug-in slot or at once on
 * the calling thread. The public methods first call Begin, which stops the request's former task,
 * then check their arguments and start a private coroutine that does the work. The asynchronous
 * paths hold a LoadingScope, so the tracker lists them until they end. Progress turns to 1 as the
 * last step.
 */
#include "game/platform/file_requests.h"

#include <algorithm>
#include <utility>

#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
namespace {

std::size_t SizeToRead(std::int32_t size) {
    // Checked before the cast, which would turn -1 into an enormous unsigned size.
    if (size < 0) throw ArgumentError("a file can't be read for " + std::to_string(size) + " bytes");
    return static_cast<std::size_t>(size);
}

std::span<const std::uint8_t> RangeToWrite(std::span<const std::uint8_t> bytes, std::int32_t offset,
                                           std::int64_t count) {
    // With 10 bytes and offset 4 the rest is 6: a count of 3 takes bytes 4 to 6, a count of 0 or
    // less takes all 6, and 7 is refused. An offset of 10 is allowed and gives an empty range.
    const std::int64_t rest = std::ssize(bytes) - offset;
    if (offset < 0 || rest < 0 || count > rest)
        throw ArgumentError("there aren't so many bytes to be written");
    return bytes.subspan(static_cast<std::size_t>(offset),
                         static_cast<std::size_t>(count > 0 ? count : rest));
}

}  // namespace

void FileRequest::Begin(const std::string& file) {
    // Comes first, so that the former task can't set the progress or the data of the new
    // operation.
    Cancel();
    path = file;
    progress = 0;
}

Task<> FileReadRequest::ReadAllAsync(const std::string& file, std::int64_t offset, std::int32_t size) {
    Begin(file);
    // A negative size throws here, out of the call itself, since this method is no coroutine.
    return task = ReadOnWorker(file, offset, SizeToRead(size));
}

Task<> FileReadRequest::ReadOnWorker(std::string file, std::int64_t offset, std::size_t size) {
    const LoadingScope loading(file);
    Bytes read = co_await OnWorker([&] { return Files::Read(file, offset, size); });
    // The data is replaced only after the read has succeeded; an error leaves the former bytes and
    // a progress of 0.
    data = std::move(read);
    progress = 1;
}

void FileReadRequest::Read(const std::string& file, std::int64_t offset, std::int32_t size) {
    Begin(file);
    data = Files::Read(file, offset, SizeToRead(size));
    progress = 1;
}

Task<Bytes> FileReadRequest::ReadAllAsync(std::string file) {
    const LoadingScope loading(file);
    co_return co_await OnWorker([&] { return Files::Read(file); });
}

Task<> NativeFileReadRequest::ReadAllAsync(const std::string& file, std::int32_t offset, std::int32_t size) {
    Begin(file);
    return task = ReadInSlot(file, offset, size);
}

Task<> NativeFileReadRequest::ReadInSlot(std::string file, std::int32_t offset, std::int32_t size) {
    constexpr std::int32_t slot = 0;
    static bool slotTaken = false;
    const LoadingScope loading(file);
    // A slot that is open keeps its file, and a read that was given up closes it only in the next frame.
    if (slotTaken) co_await Until([] { return !slotTaken; });
    // Declared before the slot object and so destroyed after it: the next read finds the flag down
    // only when the slot is closed.
    const ScopedValue taken(slotTaken, true);
    if (VemoNative::FileLoadOpen(slot, file.c_str())) {
        // The slot is closed before the bytes go, also when this task is ended: the plug-in writes into them.
        struct Slot {
            Bytes bytes;
            ~Slot() { VemoNative::FileLoadClose(slot); }
        } open{Bytes(static_cast<std::size_t>(std::max(size, 0)))};
        VemoNative::FileLoadRequest(slot, open.bytes.data(), offset, size);
        co_await Until([] { return Workers::IsThrough([] { return VemoNative::FileLoadIsFinish(slot); }); });
        // Copied rather than moved, because the slot is still open and its buffer has to stay in
        // place until it closes.
        data = open.bytes;
    }
    progress = 1;
}

Task<> FileWriteRequest::WriteAllAsync(const std::string& file, std::span<const std::uint8_t> bytes,
                                       std::int32_t offset, std::int64_t count) {
    Begin(file);
    const auto range = RangeToWrite(bytes, offset, count);
    // The task gets its own copy of the range, so the caller's buffer need not outlive this call.
    return task = WriteOnWorker(file, Bytes(range.begin(), range.end()));
}

Task<> FileWriteRequest::WriteOnWorker(std::string file, Bytes bytes) {
    const LoadingScope loading(file);
    co_await OnWorker([&] { Files::Write(file, bytes); });
    progress = 1;
}

void FileWriteRequest::Write(const std::string& file, std::span<const std::uint8_t> bytes,
                             std::int32_t offset, std::int64_t count) {
    Begin(file);
    Files::Write(file, RangeToWrite(bytes, offset, count));
    progress = 1;
}

}  // namespace mirelane
