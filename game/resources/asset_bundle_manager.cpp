/*
 * Keeps fonts in a table of records by name and loads sets of them into it. A new set clears the
 * table, loads its first font as the primary and then hooks the others into that one as fallbacks,
 * one after the other. Each set takes a number from `latestSet`; after a wait, a load that finds
 * another number there gives up, so that an overtaken set neither adds fallbacks nor reports
 * itself ready. A running load shares its record with the table and can finish even when the
 * record has been released.
 */
#include "game/resources/asset_bundle_manager.h"

#include "engine/tasks/waits.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_lookup.h"

namespace mirelane {

static const Registered<AssetBundleManager> registeredAssetBundleManager;

bool AssetBundleManager::IsReady() {
    return With<AssetBundleManager>(false, [](const auto& manager) { return manager.ready; });
}

Ref<Font> AssetBundleManager::GetCurrentFontAsset() {
    return With<AssetBundleManager>(
        Ref<Font>(), [](const auto& manager) { return manager.FindFont(manager.primaryFontName); });
}

// A language outside `languageFonts` passes on an empty set, so the rule for empty sets below
// still decides about `ready`.
Task<> AssetBundleManager::LoadLanguageFontAsync() {
    const int language = SystemManager::GetLanguageIndex();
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
    // If set 1 waits while set 2 starts, `latestSet` becomes 2; set 1 then wakes, sees 1 != 2 and
    // leaves `ready` to set 2.
    const int set = ++latestSet;
    ready = false;
    ReleaseAll(unloadOnRelease);
    primaryFontName = requests.front().fontName;
    // Errors are caught per font, so one that fails doesn't stop the rest. If the first fails,
    // each fallback fails too, and `ready` is still set at the end.
    for (const FontBundleRequest& request : requests) {
        try {
            const Task<> load =
                &request == &requests.front() ? LoadFontBundleAsync(request) : AddFallbackFontAsync(request);
            co_await load;
        } catch (...) {
            Log::Error(MessageOf(std::current_exception()), this);
        }
        if (set != latestSet) co_return;
    }
    ready = true;
}

Task<> AssetBundleManager::AddFallbackFontAsync(FontBundleRequest request) {
    const int set = latestSet;
    if (IsAnyLoading()) co_await Until([this] { return !IsAnyLoading(); });
    // Comes before the check for the first font: an overtaken call ends quietly instead of raising
    // an error about a primary that was replaced.
    if (set != latestSet) co_return;
    if (!FindFont(primaryFontName))
        throw StateError("there is no first font for " + request.fontName + " to help out");
    co_await LoadFontBundleAsync(request);
    // Both are looked up again, because either may have been released during the load. A set that
    // names its first font twice ends here with `fallback == primary`.
    const Ref<Font> primary = FindFont(primaryFontName), fallback = FindFont(request.fontName);
    if (set != latestSet || !primary || !fallback || fallback == primary) co_return;
    primary->RemoveFallback(fallback);  // it may have been asked for before
    primary->AddFallback(fallback);
}

Task<> AssetBundleManager::LoadFontBundleAsync(FontBundleRequest request) {
    if (request.bundleName.empty()) throw ArgumentError("a font is asked for without its bundle's name");
    if (request.fontName.empty())
        throw ArgumentError("a font of " + request.bundleName + " is asked for without its name");
    records.RemoveValuesWhere(
        [](const auto& record) { return !record->loading && !record->fontAsset; });  // those that failed
    // The record goes into the table before its load starts, so a second request for the name
    // finds it and returns at once, without waiting for the font.
    const auto record = std::make_shared<FontBundleRecord>();
    if (records.TryAdd(request.fontName, record)) co_await Load(record, request);
}

// Tries three places in turn, each when the one before gave no font: the archive, a bundle that is
// already open, and a bundle file of its own. `record` is taken by value to keep it alive across
// the waits.
Task<> AssetBundleManager::Load(std::shared_ptr<FontBundleRecord> record, FontBundleRequest request) {
    const ScopedValue now(record->loading, true);
    constexpr int kind = 1;
    if (!request.archiveName.empty())
        record->handle = ResourceManager::LoadAssetMarked(request.archiveName, request.bundleName, kind);
    if (record->handle) {
        co_await Until([&] { return !record->handle->IsBusy(); });
        record->fontAsset = record->handle->LoadAsset<Font>(request.fontName);
    }
    if (const auto open = Bundle::FindOpen(request.bundleName); open && !record->fontAsset)
        record->fontAsset = open->Load<Font>(request.fontName);
    if (!record->fontAsset) {
        record->entry = MakeOwned<AssetBundleEntry>();
        const std::string file = BundleFileName(request.bundleName);
        co_await record->entry->LoadFromFileAsync(file);
        record->fontAsset = AssetLookup::GetTyped<Font>(record->entry, request.fontName);
    }
    if (!record->fontAsset)
        throw Error("the bundle " + request.bundleName + " has no font " + request.fontName);
    // One that was released meanwhile may share its font with the one that came after it.
    if (records.ContainsValue(record)) record->fontAsset->SetFace(request.face);
}

void AssetBundleManager::ReleaseFont(std::string_view fontName) {
    const auto record = records.TryGetOrNull(fontName);
    if (!record) return;
    // Unhooked before the record goes, since the bundle behind the font may go with it.
    if (const Ref<Font> primary = FindFont(primaryFontName)) primary->RemoveFallback(record->fontAsset);
    record->unload = unloadOnRelease;
    records.RemoveIfPresent(fontName);
}

bool AssetBundleManager::IsAnyLoading() const {
    return !records.FindValues([](const auto& record) { return record->loading; }).empty();
}

Ref<Font> AssetBundleManager::FindFont(std::string_view fontName) const {
    const auto* record = records.Find(fontName);
    return record ? (*record)->fontAsset : nullptr;
}

void AssetBundleManager::ReleaseAll(bool unload) {
    // Set before the table is cleared, because a record's destructor reads it. Records still
    // loading are destroyed later, when their load lets go.
    for (const auto& record : records.Values()) record->unload = unload;
    records.Clear();
}

void AssetBundleManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    ReleaseAll(true);
}

}  // namespace mirelane
