#pragma once

#include "engine/pictures/texture.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"
#include "game/resources/asset_handle.h"

namespace mirelane {

/// Finishes the start of the game once all managers stand: settings, fonts, texts and what everybody shares
/// are loaded, one after the other. What can't be had is logged, and the game starts with what there is. It
/// can load all of it again, for another language.
class SaveThumbnailService final : public SingletonBehaviour<SaveThumbnailService> {
public:
    // Set by the scene
    std::vector<LocalizedAssetRef> preloadAssets;
    std::string overlayImageName;    // of the picture that the platform lays over screenshots, if any
    std::string thumbnailImageName;  // of the picture for saves without one, if any

    /// After a change of the language: of what is loaded, only the variants for the languages that were left
    /// go at once.
    static void Reload(const std::vector<std::string>& leftLanguages);
    static void ReleaseAll();
    /// What was preloaded, by the name of its bundle; null when it isn't there.
    static Ref<AssetHandle> GetHandle(std::string_view bundle);
    bool IsLoaded() const { return loaded; }

    Task<> StartupAsync();
    // The two halves of Reload.
    void ReleaseEntries(const std::vector<std::string>& leftLanguages);
    Task<> PreloadAsync();

    void Awake() override { CheckInstance(); }
    void Start() override;
    static void Describe(Description& d);

private:
    Ref<Texture> FindPicture(const std::string& name) const;

    KeyedTable<std::string, Owned<AssetHandle>> handles;
    bool loaded = false;
};

namespace AssetLookup {

/// An asset out of a bundle that was preloaded.
template <class T>
Ref<T> GetFromNamedEntry(std::string_view entryName, std::string_view assetName) {
    return GetFromHandle<T>(SaveThumbnailService::GetHandle(entryName), assetName);
}

}  // namespace AssetLookup

}  // namespace mirelane
