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

    static void StartLoad() { With<MovieTask>(&MovieTask::PlayAsync); }
    static bool IsLoading() { return With<MovieTask>(false, &MovieTask::IsUnderWay); }
    /// The load is over. What it didn't find was logged.
    static bool IsLoaded() { return With<MovieTask>(false, &MovieTask::loaded); }
    /// Null when it isn't there.
    template <class T>
    static Ref<T> GetAsset(std::string_view name) {
        return With<MovieTask>(Ref<T>(), [name](MovieTask& task) { return task.handle->GetAsset<T>(name); });
    }
    static void Unload();
    /// Of what it gives up, only the variants for these languages are unloaded at once.
    static void UnloadInto(const std::vector<std::string>& languages);

    /// The load itself.
    Task<> PlayAsync();

    bool HasLoaded() override { return loaded; }
    bool HasFailed() override { return loaded && !handle->asset; }
    bool IsUnderWay() override { return handle->IsLoading(); }
    void BeginLoad() override { PlayAsync(); }

    void Awake() override;
    void OnDestroy() override;
    static void Describe(Description& d) { d.Field("request", &MovieTask::request); }

private:
    Owned<AssetHandle> handle = MakeOwned<AssetHandle>();
    bool loaded = false;
};

namespace AssetLookup {

template <class T>
Ref<T> GetFromTaskHandle(std::string_view name) {
    return MovieTask::GetAsset<T>(name);
}

/// One of the scenes' own assets. A scene without a loader for them finds them in the bundles that are open.
template <class T>
Ref<T> LoadNamed(std::string_view name) {
    if (MovieTask::HasInstance()) return GetFromTaskHandle<T>(name);
    return static_cast<T*>(Bundle::FindInAll(name, typeid(T)));
}

/// A clone of one of the scenes' prefabs. An error when there is none, or no T on it.
template <class T>
Ref<T> InstantiateNamed(const std::string& name, Transform& parent) {
    const Ref<GameObject> prefab = LoadNamed<GameObject>(name);
    if (!prefab || !prefab->GetComponent<T>())
        throw StateError("there must be a prefab \"" + name + "\" with a " +
                         std::string(NameOfType(typeid(T))));
    return Instantiate(prefab, &parent).GetComponent<T>();
}

}  // namespace AssetLookup

}  // namespace mirelane
