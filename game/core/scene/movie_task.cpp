/*
 * Loads and releases the prefabs that scenes share, and registers itself with the story as their
 * source once it is the accepted instance.
 */
#include "game/core/scene/movie_task.h"

#include "engine/base/log.h"

namespace mirelane {

static const Registered<MovieTask> registeredMovieTask;

void MovieTask::Awake() {
    if (CheckInstance()) Story::residentAssets = this;
}

void MovieTask::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    handle->Release(true);
}

Task<> MovieTask::PlayAsync() {
    // What was held before is given up first, so a second call loads afresh, and IsLoaded answers
    // false until it is through.
    handle->Release(true);
    loaded = false;
    try {
        co_await handle->LoadAsync(request);
        if (!handle->asset)
            throw Error("the prefab " + request.prefabName + " of " + request.assetName +
                        " is missing or damaged");
    } catch (const Error& error) {
        Log::Error("the scenes' windows can't be loaded: " + std::string(error.what()), this);
    }
    // Set after a failure, too: HasFailed tells that case by a finished load without an asset.
    loaded = true;
}

void MovieTask::Unload() {
    With<MovieTask>([](MovieTask& task) {
        task.handle->Release(true);
        task.loaded = false;
    });
}

void MovieTask::UnloadInto(const std::vector<std::string>& languages) {
    With<MovieTask>([&](MovieTask& task) {
        task.handle->ReleaseFor(languages);
        task.loaded = false;
    });
}

}  // namespace mirelane
