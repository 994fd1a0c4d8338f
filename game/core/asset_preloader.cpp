#include "game/core/asset_preloader.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<AssetPreloader> registeredAssetPreloader;

bool AssetPreloader::Preload(std::string_view bundle, const std::function<ResourceHandlePtr()>& load) {
    return With<AssetPreloader>(false, [&](AssetPreloader& preloader) {
        if (SystemManager::IsQuitting() || preloader.disabled || bundle.empty()) return true;
        if (ResourceManager::FindHandle(bundle)) return true;
        if (std::ssize(preloader.handles) >= preloader.maxCount) return false;
        const ResourceHandlePtr handle = load();
        if (handle) preloader.handles.push_back(handle);
        return handle != nullptr;
    });
}

bool AssetPreloader::PreloadByName(std::string_view archive, std::string_view bundle, int kind) {
    return Preload(bundle, [&] { return ResourceManager::LoadAsset(archive, bundle, kind); });
}
bool AssetPreloader::PreloadAt(int archive, std::string_view bundle, int kind) {
    return Preload(bundle, [&] { return ResourceManager::LoadAssetAt(archive, bundle, kind); });
}

void AssetPreloader::SetDisabled(bool on) {
    With<AssetPreloader>([&](AssetPreloader& preloader) { preloader.disabled = on; });
}

void AssetPreloader::Clear() {
    With<AssetPreloader>([](AssetPreloader& preloader) { preloader.handles.clear(); });
}

int AssetPreloader::Prune() {
    return static_cast<int>(std::erase_if(handles, [](const ResourceHandlePtr& handle) {
        return handle->IsDisposed() || (handle->used && handle->refCount == 0);
    }));
}

}  // namespace mirelane
