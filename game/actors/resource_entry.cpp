#include "game/actors/resource_entry.h"

#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/resources/resource_manager.h"

namespace mirelane {

ResourceEntry::ResourceEntry(std::string name) : resourceName(std::move(name)) { Request(); }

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
    return !postponed && (!handle || handle->IsLoaded() || handle->IsDisposed());
}

}  // namespace mirelane
