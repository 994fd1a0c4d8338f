#pragma once

#include "game/foundation/singleton.h"
#include "game/resources/archives/packed_archive.h"
#include "game/resources/resource_handle.h"

namespace mirelane {

/// Where the game gets its bundles: most are entries of packed archives, some are files of their own. A
/// request answers at once with the bundle's handle, and the load runs on; for the same bundle everybody gets
/// the same handle. When the list of handles is full, one that nobody holds makes way.
///
/// An archive goes by the name of its table file without folder and extension, or by its index in the list.
/// Case does not count in any name. An unknown archive, an empty name and a list full of handles that are
/// held give null; a wrong index raises an IndexError.
class ResourceManager final : public SingletonBehaviour<ResourceManager> {
public:
    /// Players' marks are saved in this order: new archives go to the end.
    std::vector<PackedArchive> archives;
    int capacity = 64;  // handles

    /// Each archive's table was read or has turned out to be missing.
    static bool IsIdle();
    /// -1 for an unknown archive.
    static int GetBundleIndex(std::string_view archive);
    static bool HasAsset(std::string_view archive, std::string_view bundle) {
        return Marks(archive).GetIndex(bundle) >= 0;
    }
    static bool HasAssetAt(int archive, std::string_view bundle) {
        return Marks(archive).GetIndex(bundle) >= 0;
    }
    /// Null for a bundle that nobody asked for.
    static ResourceHandlePtr FindHandle(std::string_view bundle);

    // Ahead of use: the bundle is loaded, but may make way again.
    static ResourceHandlePtr LoadAsset(std::string_view archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Ahead);
    }
    static ResourceHandlePtr LoadAssetAt(int archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Ahead);
    }
    static ResourceHandlePtr PreloadFile(std::string_view bundle, int kind) {
        return Request(std::nullopt, bundle, kind, Demand::Ahead);
    }

    // For use: the caller holds a reference, until it hands it to Release. The archive marks the bundle.
    static ResourceHandlePtr LoadAssetMarked(std::string_view archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Now);
    }
    static ResourceHandlePtr LoadAssetMarkedAt(int archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Now);
    }
    static ResourceHandlePtr LoadFile(std::string_view bundle, int kind) {
        return Request(std::nullopt, bundle, kind, Demand::Now);
    }

    // Marked, but neither held nor loaded before StartReload.
    static ResourceHandlePtr GetAssetHandle(std::string_view archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Later);
    }
    static ResourceHandlePtr GetAssetHandleAt(int archive, std::string_view bundle, int kind) {
        return Request(archive, bundle, kind, Demand::Later);
    }
    static ResourceHandlePtr GetFileHandle(std::string_view bundle, int kind) {
        return Request(std::nullopt, bundle, kind, Demand::Later);
    }

    /// Loads the handle's bundle if it isn't there.
    static void StartReload(const ResourceHandlePtr& handle);

    /// Gives a reference back; null is ignored. With `unload`, the last one takes the handle with it, even
    /// one to be kept.
    static void Release(const ResourceHandlePtr& handle, bool unload = false);
    /// Gives up all handles, or those that nobody holds; the unused ones among them only when told to.
    static void PurgeHandles(bool all, bool includeUnused);
    /// Gives up the variants for these languages, whether held or not.
    static void DropVariantHandles(const std::vector<std::string>& languages, bool onlyUsed);

    /// The marks of an archive's bundles, which players' system data keep:
    /// `auto& voices = ResourceManager::Marks("voices"); voices.marks.Set(voices.GetIndex("opening"));`
    /// An unknown archive knows no bundle.
    static NamedFlagSet& Marks(std::string_view archive) { return Marks(GetBundleIndex(archive)); }
    static NamedFlagSet& Marks(int archive);
    // The marks of all archives. Data from before an archive was added leave its marks alone.
    static void SerialiseMarks(ByteStreamWriter& writer);
    static void SerialiseMarks(ByteStreamReader& reader);

    void Awake() override;
    void OnDestroy() override;
    static void Describe(auto& v) { v.Field("archives", &ResourceManager::archives); }

private:
    enum class Demand { Ahead, Now, Later };

    static ResourceHandlePtr Request(std::string_view archive, std::string_view bundle, int kind,
                                     Demand demand);
    static ResourceHandlePtr Request(std::optional<int> archive, std::string_view bundle, int kind,
                                     Demand demand);
    ResourceHandlePtr GetOrCreateHandle(std::string path);

    Task<> LoadTable(PackedArchive& archive);
    Task<> Load(ResourceHandlePtr handle);
    void GiveUp(const std::function<bool(const ResourceHandle&)>& test);

    std::vector<ResourceHandlePtr> handles;  // the one last asked for comes last
};

}  // namespace mirelane
