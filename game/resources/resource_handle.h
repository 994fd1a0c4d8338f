#pragma once

#include <memory>
#include <optional>

#include "game/resources/asset_bundle_entry.h"

namespace mirelane {

/// What the pictures, sounds and movies of the story are asked for with.
inline constexpr int stageResourceKind = 4;

/// One bundle that the game wants, from an archive or from a file of its own. The resource manager makes the
/// handles, loads their bundles and gives them up. Whoever still holds one by then finds nothing in it.
class ResourceHandle {
public:
    explicit ResourceHandle(std::string path) : path(std::move(path)) {}
    ResourceHandle(const ResourceHandle&) = delete;
    ~ResourceHandle() { Destroy(); }

    const std::string path;  // the bundle's name in small letters
    int bundleIndex = -1;    // that of its archive, if it has one
    int kind = -1;           // the number it was asked for with; its meaning is the caller's
    int refCount = 0;
    bool used = false;  // somebody took something from it

    // For the holder to set.
    std::string variant;  // the language that this bundle is the variant for
    bool keep = false;    // stay loaded without references, too

    bool IsBusy() const { return load.IsRunning(); }
    /// The load is over, though it may have found no bundle.
    bool IsLoaded() const { return load.IsDone(); }
    /// Given up by the manager.
    bool IsDisposed() const { return !entry; }
    Ref<Bundle> GetAssetBundle() const { return entry ? entry->bundle : nullptr; }

    // None before the bundle is loaded and for an empty name.
    template <class T>
    Ref<T> LoadAsset(std::string_view assetName) {
        const auto bundle = assetName.empty() ? nullptr : Use();
        return bundle ? bundle->Load<T>(assetName) : nullptr;
    }
    template <class T = Object>
    std::vector<Ref<T>> LoadAllAssets() {
        return Use() ? entry->LoadAllAssets<T>() : std::vector<Ref<T>>();
    }
    template <class T = Object>
    std::optional<AssetRequest> LoadAssetAsync(std::string_view assetName) {
        return !assetName.empty() && Use() ? entry->LoadAssetAsync<T>(assetName) : std::nullopt;
    }
    template <class T = Object>
    std::optional<AssetRequest> LoadAllAssetsAsync() {
        return Use() ? entry->LoadAllAssetsAsync<T>() : std::nullopt;
    }

    /// For a second holder, who gives it back as the first one does.
    void AddReference() { ++refCount; }
    /// With `unload`, the last one takes the bundle along.
    void ReleaseReference(bool unload = false);

private:
    friend class ResourceManager;

    Ref<Bundle> Use() {
        if (!IsLoaded()) return nullptr;
        used = true;
        return GetAssetBundle();
    }
    void Reset();
    void Destroy();

    Owned<AssetBundleEntry> entry = MakeOwned<AssetBundleEntry>();
    Task<> load;
};
using ResourceHandlePtr = std::shared_ptr<ResourceHandle>;

}  // namespace mirelane
