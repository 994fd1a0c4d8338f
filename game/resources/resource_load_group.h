#pragma once

#include "game/foundation/utilities/indexed_object_array.h"
#include "game/resources/resource_manager.h"

namespace mirelane {

/// Holds a bundle of an archive together with its variant for one language. AssetLookup::FindInHandles finds
/// what is in them.
class ResourceLoadGroup {
public:
    ResourceLoadGroup() = default;
    ResourceLoadGroup(const ResourceLoadGroup&) = delete;
    ~ResourceLoadGroup() { ReleaseHandles(); }

    /// What ResourceManager::StartPreload began is still under way.
    bool IsLoading() const;

    /// The slots keep their handles, which are found for as long as the manager keeps them.
    void ReleaseHandles(bool unload = false);
    /// Unloads only the variants for these languages.
    void ReleaseHandlesForVariants(const std::vector<std::string>& languages);

    /// 0 for the bundle, 1 for its variant. Either may be null, and any other number gives null.
    ResourceHandlePtr GetHandle(int slot) const { return IndexedObjectArray::GetAt(handles, slot); }

    /// Loads both ahead of use, for nobody in particular.
    static void PreloadWithVariant(std::string_view archive, std::string_view bundle,
                                   std::string_view language, int kind);

private:
    friend class ResourceManager;

    /// Releases what the group held before. Without a language there is no variant.
    void Request(std::string_view archive, std::string_view bundle, std::string_view language, int kind);

    std::array<ResourceHandlePtr, 2> handles;
    bool ownsHandles = false;
};

}  // namespace mirelane
