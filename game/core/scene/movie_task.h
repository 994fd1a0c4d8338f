#pragma once

#include "game/core/story/story.h"
#include "game/resources/asset_handle.h"

namespace mirelane {

/// In spite of its name it plays no movie: it holds the prefabs that every scene needs, its windows and
/// messages. The core has them loaded with the first scene, and again after they were unloaded for another
/// language.
class MovieTask final : public SingletonBehaviour<MovieTask>, public IResidentAssets {
public:
    LocalizedAssetRef request;

    /// Null when it isn't there.
    template <class T>
    static Ref<T> GetAsset(std::string_view name) {
        return With<MovieTask>(Ref<T>(), [name](MovieTask& task) { return task.handle->GetAsset<T>(name); });
    }
    /// Of these languages only, or of all.
    static void Unload();
    static void UnloadInto(const std::vector<std::string>& languages);

    bool AreLoaded() override { return loaded; }
    bool AreLoading() override { return handle->IsLoading(); }
    void StartLoading() override { Load(); }

    void Awake() override;
    static void Describe(Description& d) { d.Field("request", &MovieTask::request); }

private:
    Task<> Load();

    Owned<AssetHandle> handle = MakeOwned<AssetHandle>();
    bool loaded = false;
};

}  // namespace mirelane
