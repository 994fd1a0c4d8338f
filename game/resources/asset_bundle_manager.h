#pragma once

#include "engine/text/font.h"
#include "game/foundation/keyed_table.h"
#include "game/resources/resource_manager.h"

namespace mirelane {

struct FontBundleRequest {
    std::string bundleName, fontName;
    std::string archiveName;  // empty for a bundle file of its own
    int face = 0;             // of a collection

    static void Describe(auto& v) {
        v.Field("bundleName", &FontBundleRequest::bundleName);
        v.Field("fontName", &FontBundleRequest::fontName);
        v.Field("archiveName", &FontBundleRequest::archiveName);
        v.Field("face", &FontBundleRequest::face);
    }
};

/// A font, and what keeps it loaded until the record goes: the handle, the entry, or neither where its bundle
/// was open anyway.
struct FontBundleRecord {
    ResourceHandlePtr handle;
    Owned<AssetBundleEntry> entry;
    Ref<Font> fontAsset;
    bool loading = false;
    bool unload = true;  // a bundle from an archive goes with the record

    ~FontBundleRecord() {
        if (handle) handle->ReleaseReference(unload);
    }
};

/// Loads the fonts of the game's texts: a first one for everything, and others for the characters that it
/// lacks. The first changes with the language.
class AssetBundleManager final : public SingletonBehaviour<AssetBundleManager> {
public:
    /// The first font for each language.
    std::vector<FontBundleRequest> languageFonts;
    /// Otherwise the resource manager keeps the bundles of released fonts for as long as it has room.
    bool unloadOnRelease = true;

    /// The fonts are there, or as many of them as can be had.
    static bool IsReady();
    /// The first font; null while there is none.
    static Ref<Font> GetCurrentFontAsset();

    // These replace all fonts, and also end what was still coming. One that can't be had is logged and left
    // out. A language without a font, and an empty set, change nothing.
    Task<> LoadLanguageFontAsync();
    Task<> LoadFontAsync(FontBundleRequest request) { return LoadFontSetAsync({std::move(request)}); }
    Task<> LoadFontSetAsync(std::vector<FontBundleRequest> requests);
    static void LoadLanguageFont() { With<AssetBundleManager>(&AssetBundleManager::LoadLanguageFontAsync); }
    static void LoadFont(FontBundleRequest request) { LoadFontSet({std::move(request)}); }
    static void LoadFontSet(std::vector<FontBundleRequest> requests) {
        With<AssetBundleManager>(&AssetBundleManager::LoadFontSetAsync, std::move(requests));
    }

    // These raise an error when the font can't be had.
    /// It helps the first font out, which must be there.
    Task<> AddFallbackFontAsync(FontBundleRequest request);
    /// Only loads it, unless one of its name is there or on its way.
    Task<> LoadFontBundleAsync(FontBundleRequest request);

    void ReleaseFont(std::string_view fontName);
    bool IsAnyLoading() const;

    void Awake() override { CheckInstance(); }
    void OnDestroy() override;
    static void Describe(auto& v) {
        v.Field("languageFonts", &AssetBundleManager::languageFonts);
        v.Field("unloadOnRelease", &AssetBundleManager::unloadOnRelease);
    }

private:
    Task<> Load(std::shared_ptr<FontBundleRecord> record, FontBundleRequest request);
    Ref<Font> FindFont(std::string_view fontName) const;
    void ReleaseAll(bool unload);

    KeyedTable<std::string, std::shared_ptr<FontBundleRecord>> records;  // shared with their loads
    std::string primaryFontName;
    int latestSet = 0;
    bool ready = false;
};

}  // namespace mirelane
