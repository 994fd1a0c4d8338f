#pragma once

#include <optional>

#include "game/resources/asset_lookup.h"
#include "game/resources/localized_asset_ref.h"

namespace mirelane {

/// Loads a prefab, and keeps it and all that lies in the same bundle until it is released.
class AssetHandle final : public Asset {
public:
    /// Null when it isn't there.
    Ref<GameObject> asset;

    /// Waits until an earlier load is over, and releases what that one brought.
    Task<> LoadAsync(LocalizedAssetRef from);
    bool IsLoading() const { return loading; }
    /// Something else out of the same bundle.
    template <class T>
    Ref<T> GetAsset(std::string_view assetName) const {
        if (entry) return AssetLookup::GetFromEntryList<T>(*entry, assetName);
        return group ? AssetLookup::FindInHandles<T>(*group, assetName) : nullptr;
    }

    // These do nothing during a load.
    void Release(bool unload = false);
    /// Unloads only the variants for these languages.
    void ReleaseFor(const std::vector<std::string>& languages);

private:
    std::optional<ResourceLoadGroup> group;  // for a bundle in an archive
    Owned<NamedResourceEntry> entry;         // for a bundle of its own
    bool loading = false;
};

namespace AssetLookup {

template <class T>
Ref<T> GetFromHandle(const Ref<AssetHandle>& handle, std::string_view assetName) {
    return handle ? handle->GetAsset<T>(assetName) : nullptr;
}

}  // namespace AssetLookup

}  // namespace mirelane
