/*
 * Requests a bundle and its language variant from the manager as a pair and gives both back
 * together. Whether references are owed is kept in a flag apart from the slots, so the handles can
 * still be looked up after their release.
 */
#include "game/resources/resource_load_group.h"

#include <algorithm>
#include <utility>

namespace mirelane {
namespace {

using HandleRequest = ResourceHandlePtr(std::string_view archive, std::string_view bundle, int kind);

std::array<ResourceHandlePtr, 2> RequestBoth(HandleRequest request, std::string_view archive,
                                             std::string_view bundle, std::string_view language, int kind) {
    std::array<ResourceHandlePtr, 2> handles{request(archive, bundle, kind)};
    if (!bundle.empty() && !language.empty())
        handles[1] = request(archive, VariantName(bundle, language), kind);
    // ReleaseHandlesForVariants and the manager's DropVariantHandles compare this language with
    // their lists.
    if (handles[1]) handles[1]->variant = language;
    return handles;
}

}  // namespace

void ResourceLoadGroup::Request(std::string_view archive, std::string_view bundle, std::string_view language,
                                int kind) {
    ReleaseHandles();
    // An empty name thus only releases: the slots keep their former handles, but nothing is owed
    // for them.
    if (bundle.empty()) return;
    handles = RequestBoth(ResourceManager::LoadAssetMarked, archive, bundle, language, kind);
    ownsHandles = true;
}

bool ResourceLoadGroup::IsLoading() const {
    return std::ranges::any_of(handles, [](const auto& handle) { return handle && handle->IsBusy(); });
}

void ResourceLoadGroup::ReleaseHandles(bool unload) {
    // Clearing the flag first makes a second call do nothing, such as the destructor's after an
    // explicit release.
    if (!std::exchange(ownsHandles, false)) return;
    for (const ResourceHandlePtr& handle : handles) ResourceManager::Release(handle, unload);
}

void ResourceLoadGroup::ReleaseHandlesForVariants(const std::vector<std::string>& languages) {
    if (!std::exchange(ownsHandles, false)) return;
    for (const ResourceHandlePtr& handle : handles) {
        // Both references go back in any case; the languages decide only about unloading.
        const bool unload = handle && std::ranges::count(languages, handle->variant) > 0;
        ResourceManager::Release(handle, unload);
    }
}

void ResourceLoadGroup::PreloadWithVariant(std::string_view archive, std::string_view bundle,
                                           std::string_view language, int kind) {
    // The result can be dropped, since the manager's own list keeps the handles.
    RequestBoth(ResourceManager::LoadAsset, archive, bundle, language, kind);
}

}  // namespace mirelane
