/*
 * Asks the stage's archive for one bundle and gets a picture out of it. The constructor requests
 * the bundle and the destructor releases it. While the story is fast-forwarding the request is put
 * off, and IsReady repeats it, so IsReady has to be polled before TakePicture can find anything.
 */
#include "game/actors/resource_entry.h"

#include "engine/assets/data_asset.h"
#include "engine/pictures/decode.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/resources/resource_manager.h"

namespace mirelane {

ResourceEntry::ResourceEntry(std::string name) : resourceName(std::move(name)) { Request(); }

// Swapping hands the old bundle to `other`, whose destructor releases it.
ResourceEntry& ResourceEntry::operator=(ResourceEntry&& other) noexcept {
    std::swap(resourceName, other.resourceName);
    std::swap(handle, other.handle);
    std::swap(postponed, other.postponed);
    return *this;
}

ResourceEntry::~ResourceEntry() { ResourceManager::Release(handle); }

void ResourceEntry::Request() {
    const std::string archive = GameMain::GetIndexedString(0);
    postponed = SystemApi::IsFastForward();
    if (postponed)
        ResourceManager::GetAssetHandle(archive, resourceName, stageResourceKind);  // it counts as seen
    else
        handle = ResourceManager::LoadAssetMarked(archive, resourceName, stageResourceKind);
}

bool ResourceEntry::IsReady() {
    if (postponed) Request();
    // Without a handle, or with a disposed one, there is nothing left to wait for, so the entry
    // counts as ready.
    return !postponed && (!handle || handle->IsLoaded() || handle->IsDisposed());
}

Ref<Texture> ResourceEntry::TakePicture(std::vector<Owned<Texture>>& decoded) const {
    const std::string name = FileName();
    if (handle) {
        if (const auto texture = handle->LoadAsset<Texture>(name)) return texture;
        const auto data = handle->LoadAsset<DataAsset>(name);
        if (auto picture = data ? DecodePicture(data->bytes) : std::nullopt)
            return decoded.emplace_back(MakeOwned<Texture>(std::move(*picture)));
    }
    // A name that ends in a slash leaves an empty file name, and that miss is not logged.
    if (!name.empty()) Log::Error("there is no picture " + resourceName);
    return {};
}

}  // namespace mirelane
