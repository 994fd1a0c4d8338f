/*
 * Lists a folder's files through a plug-in that reports them one by one to a callback.
 * ListDirectoryAsync passes the request to the instance, whose List makes the call on a worker and
 * collects the entries in a local list. A pointer kept per thread tells the callback which list to
 * fill, so listings on different workers don't mix.
 */
#include "game/platform/native_file_system.h"

#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/vemo_native.h"

namespace mirelane {
namespace {

const Registered<NativeFileSystem> registeredNativeFileSystem;

// The plug-in names the files inside its call, on the thread that made it.
thread_local std::vector<DirectoryEntry>* listing = nullptr;

void OnDirectoryEntry(const char* path, const vemo_TimeRecord* time, std::int64_t writeTime) {
    if (listing)
        listing->push_back({path, -1, time->year, time->month, time->day, time->hour, time->minute,
                            time->second, writeTime});
}

}  // namespace

void NativeFileSystem::Awake() {
    CheckInstance();
    // Has to happen before the first listing, or the plug-in has nowhere to report its entries.
    VemoNative::DirectoryCallback(OnDirectoryEntry);
}

Task<std::vector<DirectoryEntry>> NativeFileSystem::ListDirectoryAsync(std::string path,
                                                                       std::string extension) {
    if (!HasInstance()) co_return std::vector<DirectoryEntry>();
    co_return co_await Instance()->List(std::move(path), std::move(extension));
}

Task<std::vector<DirectoryEntry>> NativeFileSystem::List(std::string path, std::string extension) {
    // A count rather than a flag, as listings may overlap: IsListing stays true until the last one
    // has ended.
    const ScopedCount oneMore(listings);
    // "*.sav" becomes ".sav", while "sav" and ".sav" stay as they are.
    std::erase(extension, '*');
    entries.clear();
    std::vector<DirectoryEntry> found = co_await OnWorker([&] {
        std::vector<DirectoryEntry> list;
        // Set inside the worker's function, because the pointer is thread-local: set outside, it
        // would stay null on the worker.
        const ScopedValue<std::vector<DirectoryEntry>*> here(listing, &list);
        // A listing that fails names nothing, and whoever asked would take the folder for empty.
        if (!VemoNative::DirectoryOpen(path.c_str(), extension.c_str()))
            VemoNative::DirectoryOpen(path.c_str(), extension.c_str());
        return list;
    });
    // When listings overlap, the one that finishes last is the one that stays here.
    entries = found;
    co_return found;
}

bool NativeFileSystem::IsListing() {
    return With<NativeFileSystem>(false, [](auto& files) { return files.listings > 0; });
}

const std::vector<DirectoryEntry>* NativeFileSystem::Entries() {
    return With<NativeFileSystem>(static_cast<const std::vector<DirectoryEntry>*>(nullptr),
                                  [](auto& files) { return &files.entries; });
}

}  // namespace mirelane
