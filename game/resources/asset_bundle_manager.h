#pragma once

#include "engine/text/font.h"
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

/// Loads the fonts of the game's texts: a first one for everything, and others for the characters that it
/// lacks. The first changes with the language.
class AssetBundleManager final : public SingletonBehaviour<AssetBundleManager> {
public:
    /// One for each language.
    std::vector<FontBundleRequest> languageFonts;

    /// The fonts are there, or as many of them as can be had.
    static bool IsReady();
    /// The first font; null while there is none.
    static Ref<Font> GetCurrentFontAsset();

    // These replace all fonts, and also end what was still coming. One that can't be had is logged and left
    // out. A language without a font, and an empty set, change nothing.
    Task<> LoadLanguageFontAsync(int language);
    Task<> LoadFontSetAsync(std::vector<FontBundleRequest> requests);

    /// The first font, if there is none yet. An error when it can't be had.
    Task<> AddFallbackFontAsync(FontBundleRequest request);
    void ReleaseFont(std::string_view fontName);

    void Awake() override { CheckInstance(); }
    void OnDestroy() override;
    static void Describe(auto& v) { v.Field("languageFonts", &AssetBundleManager::languageFonts); }

private:
    struct FontBundleRecord {
        std::string name;
        Ref<Font> font;
        // What keeps it loaded, either of the two; none where its bundle was open anyway.
        ResourceHandlePtr handle;
        Owned<AssetBundleEntry> entry;

        ~FontBundleRecord() {
            if (handle) handle->ReleaseReference(true);
        }
    };

    std::vector<std::unique_ptr<FontBundleRecord>> fonts;
    int latestSet = 0;
    bool ready = false;
};

}  // namespace mirelane
