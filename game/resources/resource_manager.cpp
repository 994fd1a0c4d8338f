/*
 * Keeps a list of bundle handles, ordered by last request, and fills them from archives or files.
 * A request finds or makes the handle, marks and counts as its demand says, and starts a load that
 * goes on after the handle is returned. Loads from an archive first wait for its table and for
 * other pending loads. Handles leave the list when room is needed, on a release with unload, or in
 * a purge, and are emptied as they go, so that remaining holders find them disposed.
 */
#include "game/resources/resource_manager.h"

#include <algorithm>
#include <array>
#include <filesystem>

#include "engine/base/text.h"
#include "engine/tasks/waits.h"
#include "game/platform/file_requests.h"
#include "game/resources/resource_load_group.h"

namespace mirelane {
namespace {

const Registered<ResourceManager> registeredResourceManager;

bool IsFree(const ResourceHandle& handle) { return handle.refCount == 0 && !handle.keep; }

}  // namespace

void ResourceManager::Awake() {
    if (!CheckInstance()) return;
    for (PackedArchive& archive : archives) LoadTable(archive);
}

void ResourceManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    GiveUp([](const ResourceHandle&) { return true; });
}

// Archives

bool ResourceManager::IsIdle() {
    return With<ResourceManager>(false, [](const ResourceManager& manager) {
        // Without a manager the answer is false, with an empty list of archives true.
        return std::ranges::none_of(manager.archives, &PackedArchive::IsLoadingTable);
    });
}

int ResourceManager::GetBundleIndex(std::string_view name) {
    if (name.empty()) return -1;
    return With<ResourceManager>(-1, [&](const ResourceManager& manager) {
        int index = static_cast<int>(manager.archives.size());
        // With three archives this tries 2, 1 and 0; if none fits, the index ends at -1, the
        // answer for an unknown name.
        while (--index >= 0) {  // from the end: a later archive takes over the name of an earlier one
            const std::filesystem::path tableFile = At(manager.archives, index).tableFileName;
            if (Lower(tableFile.stem().string()) == Lower(name)) break;
        }
        return index;
    });
}

NamedFlagSet& ResourceManager::Marks(int archive) {
    static NamedFlagSet none;
    // The lambda returns std::ref because its deduced return type would otherwise copy the marks,
    // and changes would be lost.
    return With<ResourceManager>(std::ref(none), [&](ResourceManager& manager) {
        const bool isThere = archive >= 0 && archive < std::ssize(manager.archives);
        return std::ref(isThere ? At(manager.archives, archive).table.marks : none);
    });
}

void ResourceManager::WriteAssetMarks(ByteStreamWriter& writer) {
    With<ResourceManager>([&](ResourceManager& manager) {
        for (PackedArchive& archive : manager.archives) writer.Value(archive.table.marks);
    });
}

void ResourceManager::ReadAssetMarks(ByteStreamReader& reader) {
    With<ResourceManager>([&](ResourceManager& manager) {
        Guard(&manager, [&] {
            // The marks carry no archive names, so only the order assigns them. If two archives
            // were saved and three are listed now, the third finds nothing remaining and keeps
            // what it has.
            for (PackedArchive& archive : manager.archives)
                if (reader.Remaining() > 0) reader.Value(archive.table.marks);
        });
    });
}

// Requests

ResourceHandlePtr ResourceManager::FindHandle(std::string_view bundle) {
    return With<ResourceManager>(ResourceHandlePtr(), [&](const ResourceManager& manager) {
        // Unlike a request, this lookup doesn't move the handle to the end of the list, so it
        // doesn't delay its making way.
        const auto found = std::ranges::find(manager.handles, PlainBundleName(bundle), &ResourceHandle::path);
        return found == manager.handles.end() ? nullptr : *found;
    });
}

ResourceHandlePtr ResourceManager::Request(std::string_view archive, std::string_view bundle, int kind,
                                           Demand demand) {
    const int index = GetBundleIndex(archive);
    // An unknown name has to end here: passed on as -1, it would raise an IndexError instead of
    // giving null.
    return index < 0 ? nullptr : Request(std::optional(index), bundle, kind, demand);
}

ResourceHandlePtr ResourceManager::Request(std::optional<int> archive, std::string_view bundle, int kind,
                                           Demand demand) {
    return With<ResourceManager>(ResourceHandlePtr(), [&](ResourceManager& manager) {
        if (bundle.empty()) return ResourceHandlePtr();
        // A wrong index raises its error here, before a handle is made or another one makes way.
        NamedFlagSet* entries = archive ? &At(manager.archives, *archive).table.marks : nullptr;
        ResourceHandlePtr handle = manager.GetOrCreateHandle(PlainBundleName(bundle));
        if (!handle) return handle;

        if (entries && demand != Demand::Ahead) entries->Set(bundle);
        if (demand == Demand::Now) handle->AddReference();
        // Counted as used, a handle that nobody holds can make way in the first round of
        // GetOrCreateHandle.
        if (demand == Demand::Later) handle->used = true;
        // A handle that is loading or loaded keeps the archive and kind it has. A failed load
        // counts as loaded, so asking again doesn't repeat it; StartReload does.
        if (!handle->IsBusy() && !handle->IsLoaded()) {
            handle->bundleIndex = archive.value_or(-1);
            handle->kind = kind;
            if (demand != Demand::Later) handle->load = manager.Load(handle);
        }
        return handle;
    });
}

ResourceHandlePtr ResourceManager::GetOrCreateHandle(std::string path) {
    const auto present = std::ranges::find(handles, path, &ResourceHandle::path);
    if (present != handles.end()) {
        // Moves the handle to the end and keeps the order of the others: A B C D becomes A C D B
        // when B is asked for. The front is therefore what was requested longest ago.
        std::rotate(present, present + 1, handles.end());
        return handles.back();
    }
    // Drops at most one handle, the first from the front that is free and passes the test, and
    // does nothing while there is room.
    const auto makeRoom = [&](auto mayGo) {
        if (std::ssize(handles) < capacity) return;
        const auto found = std::ranges::find_if(
            handles, [&](const ResourceHandlePtr& handle) { return IsFree(*handle) && mayGo(*handle); });
        if (found == handles.end()) return;
        (*found)->Destroy();
        handles.erase(found);
    };
    // Used handles go first, then bundles loaded ahead that nobody has taken anything from yet. If
    // the first round brings 64 handles down to 63 with a capacity of 64, the second does nothing.
    makeRoom([](const ResourceHandle& handle) { return handle.used; });
    makeRoom([](const ResourceHandle& handle) { return !handle.IsBusy(); });
    if (std::ssize(handles) >= capacity) return nullptr;
    return handles.emplace_back(std::make_shared<ResourceHandle>(std::move(path)));
}

Task<> ResourceManager::StartPreload(ResourceLoadGroup& group, std::string archive, std::string bundle,
                                     std::string language, int kind) {
    group.Request(archive, bundle, language, kind);
    const std::array handles{group.GetHandle(0), group.GetHandle(1)};  // the group may go meanwhile
    co_await Until([&] {
        return std::ranges::none_of(handles, [](const auto& handle) { return handle && handle->IsBusy(); });
    });
}

void ResourceManager::StartReload(const ResourceHandlePtr& handle) {
    // A handle whose load ended without a bundle passes these tests, so this is the way to try
    // again.
    if (!handle || handle->IsDisposed() || handle->IsBusy() || handle->GetAssetBundle()) return;
    With<ResourceManager>([&](ResourceManager& manager) { handle->load = manager.Load(handle); });
}

// Loads. Their errors go no further than the log: what can't be had counts as loaded, or all would wait for
// it.

Task<> ResourceManager::LoadTable(PackedArchive& archive) {
    // The reference to the archive is held across the wait, so the list of archives must not grow
    // or shrink meanwhile.
    archive.table = co_await archive.LoadTableAsync();
}

// The handle is taken by value, so that the coroutine shares ownership of it across its waits.
Task<> ResourceManager::Load(ResourceHandlePtr handle) {
    try {
        if (handle->bundleIndex < 0) {
            // A file of its own has no table to wait for and skips the queue below.
            const std::string file = BundleFileName(handle->path);
            co_await handle->entry->LoadFromFileAsync(file);
            co_return;
        }
        PackedArchive& archive = At(archives, handle->bundleIndex);
        // One at a time: what was asked for first should be there first.
        co_await Until([&] { return !archive.IsLoadingTable() && LoadingTaskTracker::PendingCount() == 0; });
        auto bytes = co_await archive.LoadEntryAsync(handle->path);
        // Without bytes the load simply ends: the handle counts as loaded but has no bundle.
        if (bytes) co_await handle->entry->LoadFromMemoryAsync(std::move(*bytes), handle->path);
    } catch (...) {
        Log::Error("bundle " + handle->path + ": " + MessageOf(std::current_exception()), this);
    }
}

// Releases

void ResourceManager::GiveUp(const std::function<bool(const ResourceHandle&)>& test) {
    std::erase_if(handles, [&](const ResourceHandlePtr& handle) {
        if (!test(*handle)) return false;
        // Emptied before it is erased, since others may share the handle and erasing only drops
        // the list's pointer.
        handle->Destroy();
        return true;
    });
}

void ResourceManager::Release(const ResourceHandlePtr& handle, bool unload) {
    if (!handle) return;
    With<ResourceManager>([&](ResourceManager& manager) {
        handle->ReleaseReference(unload);
        // ReleaseReference leaves a handle with keep set loaded, so it is given up here. With two
        // references, the first release only counts down to 1, and the second removes the handle.
        if (unload && handle->refCount == 0)
            manager.GiveUp([&](const ResourceHandle& other) { return &other == handle.get(); });
    });
}

void ResourceManager::PurgeHandles(bool all, bool includeUnused) {
    With<ResourceManager>([&](ResourceManager& manager) {
        manager.GiveUp([&](const ResourceHandle& handle) {
            // With all set, held, kept and loading handles go too. Otherwise a bundle loaded ahead
            // but never used stays, unless includeUnused is set.
            return all || (IsFree(handle) && (handle.used || includeUnused) && !handle.IsBusy());
        });
    });
}

void ResourceManager::DropVariantHandles(const std::vector<std::string>& languages, bool onlyUsed) {
    With<ResourceManager>([&](ResourceManager& manager) {
        manager.GiveUp([&](const ResourceHandle& handle) {
            // Neither keep nor a running load protects a variant here; Destroy stops the load.
            return (handle.used || !onlyUsed) && std::ranges::count(languages, handle.variant) > 0;
        });
    });
}

}  // namespace mirelane
