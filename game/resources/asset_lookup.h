#pragma once

#include <algorithm>

#include "engine/prefab/prefab.h"
#include "game/resources/named_resource_caches.h"
#include "game/resources/resource_load_group.h"

/// Finds assets by name and type, wherever their bundles are held. Null for an empty name, a bundle that
/// isn't loaded and an asset that isn't in it. Nothing is loaded for it.
namespace mirelane::AssetLookup {

template <class T>
Ref<T> GetTyped(const Owned<AssetBundleEntry>& entry, std::string_view assetName) {
    return entry && entry->bundle && !assetName.empty() ? entry->bundle->Load<T>(assetName) : nullptr;
}

template <class T>
std::optional<AssetRequest> GetTypedAsync(const Owned<AssetBundleEntry>& entry, std::string_view assetName) {
    return entry ? entry->LoadAssetAsync<T>(assetName) : std::nullopt;
}

template <class T>
std::vector<Ref<T>> GetAllTyped(const Owned<AssetBundleEntry>& entry) {
    return entry ? entry->LoadAllAssets<T>() : std::vector<Ref<T>>();
}

template <class T>
std::optional<AssetRequest> GetAllTypedAsync(const Owned<AssetBundleEntry>& entry) {
    return entry ? entry->LoadAllAssetsAsync<T>() : std::nullopt;
}

// The language's variant is asked for what the common bundle doesn't have.

template <class T>
Ref<T> GetFromEntryList(const NamedResourceEntry& entry, std::string_view assetName) {
    const Ref<T> common = GetTyped<T>(entry.bundles[0], assetName);
    return common ? common : GetTyped<T>(entry.bundles[1], assetName);
}

template <class T>
Ref<T> FindInHandles(const ResourceLoadGroup& group, std::string_view assetName) {
    Ref<T> found;
    for (int slot : {0, 1})
        if (const ResourceHandlePtr handle = group.GetHandle(slot); handle && !assetName.empty()) {
            handle->used = true;
            if (!found) found = handle->LoadAsset<T>(assetName);
        }
    return found;
}

/// Looks in the cache's entry of that name.
template <class T>
Ref<T> GetFromCacheEntry(std::string_view entryName, std::string_view assetName) {
    const auto entry = NamedResourceCache::Get(entryName);
    return entry ? GetFromEntryList<T>(*entry, assetName) : nullptr;
}

/// Looks in an entry that is named like the asset, with its folders: "effects/rain" holds "effects-rain".
template <class T>
Ref<T> GetFromCache(std::string name) {
    const std::string entryName = name;
    std::ranges::replace(name, '/', '-');
    return GetFromCacheEntry<T>(entryName, name);
}

/// A clone of the prefab below `parent`. A child that is switched off is taken up again instead, without
/// asking what it is. Only new ones are added to the list.
template <class T>
GameObject& InstantiateUnder(const Ref<GameObject>& prefab, Vector3 position, Quaternion rotation,
                             Component& parent, std::vector<Ref<T>>* list = nullptr) {
    for (Transform* child : parent.transform->Children())
        if (GameObject& object = *child->gameObject; !object.IsActiveSelf()) {
            child->SetPosition(position);
            child->SetRotation(rotation);
            object.SetActive(true);
            return object;
        }
    GameObject& made = Instantiate(prefab, parent.transform, position, rotation);
    if (list) list->push_back(made.GetComponent<T>());
    return made;
}

}  // namespace mirelane::AssetLookup
