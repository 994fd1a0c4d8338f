#include "game/resources/asset_bundle_manager.h"

#include "engine/tasks/waits.h"
#include "game/resources/asset_lookup.h"

namespace mirelane {

static const Registered<AssetBundleManager> registeredAssetBundleManager;

bool AssetBundleManager::IsReady() {
    return With<AssetBundleManager>(false, [](const auto& manager) { return manager.ready; });
}

Ref<Font> AssetBundleManager::GetCurrentFontAsset() {
    return With<AssetBundleManager>(Ref<Font>(), [](const auto& manager) {
        return manager.fonts.empty() ? nullptr : manager.fonts.front()->font;
    });
}

Task<> AssetBundleManager::LoadLanguageFontAsync(int language) {
    std::vector<FontBundleRequest> set;
    if (language >= 0 && language < std::ssize(languageFonts))
        set.push_back(At(languageFonts, language));
    else
        Log::Error("there is no font for language " + std::to_string(language), this);
    return LoadFontSetAsync(std::move(set));
}

Task<> AssetBundleManager::LoadFontSetAsync(std::vector<FontBundleRequest> requests) {
    if (requests.empty()) {
        if (latestSet == 0) ready = true;  // otherwise a set has been loaded, or is still to come
        co_return;
    }
    const int set = ++latestSet;
    ready = false;
    fonts.clear();
    for (const FontBundleRequest& request : requests) {
        try {
            co_await AddFallbackFontAsync(request);
        } catch (...) {
            Log::Error(MessageOf(std::current_exception()), this);
        }
        if (set != latestSet) co_return;
    }
    ready = true;
}

Task<> AssetBundleManager::AddFallbackFontAsync(FontBundleRequest request) {
    const int set = latestSet;
    constexpr int kind = 1;
    auto record = std::make_unique<FontBundleRecord>();
    record->name = request.fontName;
    record->handle = ResourceManager::LoadAssetMarked(request.archiveName, request.bundleName, kind);
    if (record->handle) {
        co_await Until([&] { return !record->handle->IsBusy(); });
        record->font = record->handle->LoadAsset<Font>(request.fontName);
    }
    if (const auto open = Bundle::FindOpen(request.bundleName); open && !record->font)
        record->font = open->Load<Font>(request.fontName);
    if (!record->font) {
        record->entry = MakeOwned<AssetBundleEntry>();
        co_await record->entry->LoadFromFileAsync(request.bundleName);
        record->font = AssetLookup::GetTyped<Font>(record->entry, request.fontName);
    }
    if (!record->font) throw Error("the bundle " + request.bundleName + " has no font " + request.fontName);
    if (set != latestSet) co_return;
    record->font->SetFace(request.face);
    if (!fonts.empty() && fonts.front()->font) fonts.front()->font->AddFallback(record->font);
    fonts.push_back(std::move(record));
}

void AssetBundleManager::ReleaseFont(std::string_view fontName) {
    const auto found = std::ranges::find(fonts, fontName, [](const auto& record) { return record->name; });
    if (found == fonts.end()) return;
    if (found == fonts.begin()) {
        *found = std::make_unique<FontBundleRecord>();  // the others stay for what they are
    } else {
        if (fonts.front()->font) fonts.front()->font->RemoveFallback((*found)->font);
        fonts.erase(found);
    }
}

void AssetBundleManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    fonts.clear();
}

}  // namespace mirelane
