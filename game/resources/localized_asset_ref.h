#pragma once

#include <string>

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Says where a prefab comes from. It may have a variant for the player's language.
struct LocalizedAssetRef {
    /// The bundle, and the prefab's name in it.
    std::string assetName, prefabName;
    /// The prefab itself, where there is one already: then nothing is loaded.
    Ref<GameObject> prefab;
    /// The archive that holds the bundle; without one the bundle is a file of its own.
    std::string bundleName;
    int kind = -1;

    /// Has the archive's bundle loaded ahead of use.
    void Load() const;

    static void Describe(auto& v) {
        v.Field("assetName", &LocalizedAssetRef::assetName);
        v.Field("prefabName", &LocalizedAssetRef::prefabName);
        v.Field("prefab", &LocalizedAssetRef::prefab);
        v.Field("bundleName", &LocalizedAssetRef::bundleName);
        v.Field("kind", &LocalizedAssetRef::kind);
    }
};

}  // namespace mirelane
