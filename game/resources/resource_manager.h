#pragma once

#include "game/foundation/singleton.h"
#include "game/resources/archives/packed_archive.h"
#include "game/resources/resource_handle.h"

namespace mirelane {

class ResourceLoadGroup;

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
        return GetAssetIndex(archive, bundle) >= 0;
    }
    static bool HasAssetAt(int archive, std::string_view bundle) {
        return GetAssetIndexAt(archive, bundle) >= 0;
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

    /// Has the group load a bundle with its variant for a language, and ends when both are there.
    static Task<> StartPreload(ResourceLoadGroup& group, std::string archive, std::string bundle,
                               std::string language, int kind);

    /// Loads the handle's bundle if it isn't there.
    static void StartReload(const ResourceHandlePtr& handle);

    /// Gives a reference back; null is ignored. With `unload`, the last one takes the handle with it, even
    /// one to be kept.
    static void Release(const ResourceHandlePtr& handle, bool unload = false);
    /// Gives up all handles, or those that nobody holds; the unused ones among them only when told to.
    static void PurgeHandles(bool all, bool includeUnused);
    /// Gives up the variants for these languages, whether held or not.
    static void DropVariantHandles(const std::vector<std::string>& languages, bool onlyUsed);

    /// The bundle's place in its archive, which is also the number of its marks; -1 for an unknown one.
    static int GetAssetIndex(std::string_view archive, std::string_view bundle) {
        return Marks(archive).GetIndex(bundle);
    }
    static int GetAssetIndexAt(int archive, std::string_view bundle) {
        return Marks(archive).GetIndex(bundle);
    }

    // Each bundle of an archive has two marks, which players' system data keep. The archive goes by name or
    // by index; an unknown one knows no bundle.
    static void MarkAssetAt(int archive, std::string_view bundle) { Marks(archive).Set(bundle); }
    static void MarkAsset(auto archive, std::string_view bundle) { Marks(archive).Set(bundle); }
    static void ClearAssetMark(auto archive, std::string_view bundle) { Marks(archive).Clear(bundle); }
    static bool IsAssetMarked(auto archive, std::string_view bundle) { return Marks(archive).IsSet(bundle); }
    static void SetSecondMark(auto archive, std::string_view bundle) { Marks(archive).SetB(bundle); }
    static void ClearSecondMark(auto archive, std::string_view bundle) { Marks(archive).ClearB(bundle); }
    static bool IsSecondMarked(auto archive, std::string_view bundle) {
        return Marks(archive).IsSetB(bundle);
    }
    static NamedFlagSet& Marks(std::string_view archive) { return Marks(GetBundleIndex(archive)); }
    static NamedFlagSet& Marks(int archive);
    // The marks of all archives. Data from before an archive was added leave its marks alone.
    static void WriteAssetMarks(ByteStreamWriter& writer);
    static void ReadAssetMarks(ByteStreamReader& reader);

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
