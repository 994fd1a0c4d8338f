/*
 * Loads a prefab in one of three ways: given directly, out of an archive through `group`, or out
 * of bundle files through `entry`. Whichever holder was filled also serves GetAsset until Release
 * empties it.
 */
#include "game/resources/asset_handle.h"

#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/system_manager.h"

namespace mirelane {

void LocalizedAssetRef::Load() const {
    if (prefab || prefabName.empty()) return;
    ResourceLoadGroup::PreloadWithVariant(bundleName, assetName, SystemManager::GetLanguageCode(), kind);
}

Task<> AssetHandle::LoadAsync(LocalizedAssetRef from) {
    if (loading) co_await Until([this] { return !loading; });
    // Has to come before `loading` is set, as Release does nothing during a load.
    Release();
    const ScopedValue now(loading, true);
    const std::string language = SystemManager::GetLanguageCode();
    if (from.prefab) {
        asset = from.prefab;
    } else if (!from.bundleName.empty()) {
        group.emplace();
        co_await ResourceManager::StartPreload(*group, from.bundleName, from.assetName, language, from.kind);
        asset = GetAsset<GameObject>(from.prefabName);
    } else {
        entry = MakeOwned<NamedResourceEntry>();
        co_await entry->LoadAsync(from.assetName, language);
        asset = GetAsset<GameObject>(from.prefabName);
    }
}

void AssetHandle::Release(bool unload) {
    if (loading) return;
    if (group) group->ReleaseHandles(unload);
    group.reset();
    if (entry) entry->ReleaseAll();
    entry.Reset();
    asset = nullptr;
}

void AssetHandle::ReleaseFor(const std::vector<std::string>& languages) {
    if (loading) return;
    // The chosen variants go first, while the group still has its handles; Release then lets go of
    // the rest without asking for an unload.
    if (group) group->ReleaseHandlesForVariants(languages);
    Release();
}

}  // namespace mirelane
