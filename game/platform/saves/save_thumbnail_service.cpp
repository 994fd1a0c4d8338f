/*
 * Runs the last steps of the start in a fixed order: system data, shared assets, font, text
 * tables, and then the two pictures for the platform. Start sets this off and doesn't wait for it;
 * IsLoaded tells when the preload is through. The handles filled by the preload are shared by the
 * picture search, GetHandle and both ways of releasing. A change of language goes through Reload,
 * which releases first and then runs the same preload again.
 */
#include "game/platform/saves/save_thumbnail_service.h"

#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/core/system_core.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/system_manager.h"
#include "game/platform/vemo_native.h"
#include "game/resources/asset_bundle_manager.h"

namespace mirelane {
namespace {

const Registered<SaveThumbnailService> registeredSaveThumbnailService;

// What the overlay is laid over; it sits in the lower right corner.
constexpr int overlayedWidth = 1280, overlayedHeight = 720;

// A view and not a copy, so the texture has to outlive its use.
std::span<const std::uint8_t> BytesOf(std::span<const Color32> pixels) {
    return {reinterpret_cast<const std::uint8_t*>(pixels.data()), pixels.size_bytes()};
}

}  // namespace

void SaveThumbnailService::Describe(Description& d) {
    d.Field("preloadAssets", &SaveThumbnailService::preloadAssets);
    d.Field("overlayImageName", &SaveThumbnailService::overlayImageName);
    d.Field("thumbnailImageName", &SaveThumbnailService::thumbnailImageName);
}

void SaveThumbnailService::Start() {
    VemoNative::ScreenShotEnable(false);
    StartupAsync();
}

Task<> SaveThumbnailService::StartupAsync() {
    co_await Until([] { return ResourceManager::IsIdle(); });
    // The stored settings come before the preload, which asks SystemManager for the language.
    SystemDataSaver::Load();
    SystemManager::SetWindowTitle(SystemManager::GetWindowTitle());
    co_await PreloadAsync();

    if (const auto overlay = FindPicture(overlayImageName)) {
        const auto bytes = BytesOf(overlay->Pixels());
        // The position is what is left of 1280 by 720: an overlay of 200 by 40 goes to 1080, 680.
        VemoNative::ScreenShotCopyright(
            bytes.data(), static_cast<std::int32_t>(bytes.size()), overlayedWidth - overlay->Width(),
            overlayedHeight - overlay->Height(), overlay->Width(), overlay->Height());
    }
    if (const auto thumbnail = FindPicture(thumbnailImageName)) {
        const auto bytes = BytesOf(thumbnail->Pixels());
        VemoNative::SetSaveDataThumbnail(-1, bytes.data(), static_cast<std::int32_t>(bytes.size()),
                                         thumbnail->Width(), thumbnail->Height());
    }
}

Task<> SaveThumbnailService::PreloadAsync() {
    // Meant for a second call without a release before it. After ReleaseEntries the flag is
    // already down, so what that kept isn't released here.
    if (loaded) ReleaseAll();
    co_await Until([] { return ResourceManager::IsIdle(); });
    for (const LocalizedAssetRef& reference : preloadAssets) {
        if (reference.assetName.empty()) continue;
        // The handle enters the table before it is loaded and stays there if loading fails.
        // GetHandle can therefore return one that is still loading or has nothing to give.
        Owned<AssetHandle>& handle = handles.Set(reference.assetName, MakeOwned<AssetHandle>());
        try {
            co_await handle->LoadAsync(reference);
        } catch (const Error& error) {
            // Caught inside the loop, so one missing asset doesn't keep the following ones from
            // being loaded.
            Log::Error("the game starts without " + reference.assetName + ": " + error.what(), this);
        }
    }
    if (AssetBundleManager::HasInstance()) {
        AssetBundleManager::LoadLanguageFont();
        co_await Until([] { return AssetBundleManager::IsReady(); });
    }
    if (SystemCore::HasInstance()) {
        SystemCore::Instance()->RequestTableLoad(SystemManager::GetLanguageIndex());
        // The instance is looked up anew each time, since it can go away during the wait; its
        // absence ends the wait too.
        co_await Until([] { return !SystemCore::HasInstance() || !SystemCore::Instance()->IsBusy(); });
    }
    // Set only after the waits above, so nobody sees the game as started while fonts or texts are
    // still loading.
    With<SystemManager>([](SystemManager& manager) { manager.started = manager.quitConfirmation = true; });
    loaded = true;
}

void SaveThumbnailService::ReleaseEntries(const std::vector<std::string>& leftLanguages) {
    for (auto& [name, handle] : handles) handle->ReleaseFor(leftLanguages);
    loaded = false;
}

void SaveThumbnailService::Reload(const std::vector<std::string>& leftLanguages) {
    With<SaveThumbnailService>([&](SaveThumbnailService& service) {
        // The release must come first: it takes the flag down, and the preload puts new handles in
        // place of the old ones. The preload isn't awaited, so IsLoaded stays false until it ends.
        service.ReleaseEntries(leftLanguages);
        service.PreloadAsync();
    });
}

void SaveThumbnailService::ReleaseAll() {
    With<SaveThumbnailService>([](SaveThumbnailService& service) {
        // The handles themselves stay in the table, so GetHandle still finds them until a preload
        // replaces them.
        for (auto& [name, handle] : service.handles) handle->Release(true);
        service.loaded = false;
    });
}

// Null has two causes: there is no service, or nothing was entered under that name.
Ref<AssetHandle> SaveThumbnailService::GetHandle(std::string_view bundle) {
    return With<SaveThumbnailService>(Ref<AssetHandle>(), [bundle](SaveThumbnailService& service) {
        const Owned<AssetHandle>* handle = service.handles.Find(bundle);
        return handle ? Ref<AssetHandle>(*handle) : nullptr;
    });
}

// Takes the first match in the table's order. An empty name matches nothing, which lets the scene
// leave either picture out.
Ref<Texture> SaveThumbnailService::FindPicture(const std::string& name) const {
    for (const auto& [bundle, handle] : handles)
        if (const auto picture = name.empty() ? Ref<Texture>() : handle->GetAsset<Texture>(name))
            return picture;
    return {};
}

}  // namespace mirelane
