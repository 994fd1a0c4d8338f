#pragma once

#include "game/resources/resource_manager.h"

namespace mirelane {

/// Has what a scene will show loaded ahead of use, up to a number of bundles.
class AssetPreloader final : public SingletonBehaviour<AssetPreloader> {
public:
    int maxCount = 32;

    // True when the bundle is there or comes, or there is nothing to do; false when the list is full and the
    // caller should try again. Without a preloader always false.
    static bool PreloadByName(std::string_view archive, std::string_view bundle, int kind);
    static bool PreloadAt(int archive, std::string_view bundle, int kind);
    static void SetDisabled(bool on);
    /// Forgets the list; the bundles stay with the resource manager.
    static void Clear();
    /// Forgets what is gone or did its service; answers how many.
    int Prune();

    void Awake() override { CheckInstance(); }

private:
    static bool Preload(std::string_view bundle, const std::function<ResourceHandlePtr()>& load);

    std::vector<ResourceHandlePtr> handles;
    bool disabled = false;
};

}  // namespace mirelane
