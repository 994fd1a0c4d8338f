/*
 * Keeps the table that finds an actor's movie channel by number. A new channel replaces the old
 * one under its number, and its player asks the pool for a place. Without a manager, lookups yield
 * null and removals do nothing.
 */
#include "game/audio/movies/movie_manager.h"

#include "engine/prefab/prefab.h"
#include "game/audio/movies/movie_player_pool.h"

namespace mirelane {

static const Registered<MovieManager> registeredMovieManager;

void MovieManager::Awake() {
    if (!CheckInstance()) return;
    Story::movies = this;
    Require(channelPrefab, *this, "channelPrefab");
}

// The old channel is stopped as well as destroyed, so that its place is free before the new player
// asks for one. The pool may still refuse a place; the channel is returned all the same.
Ref<MovieChannel> MovieManager::FindOrCreate(int id) {
    return With<MovieManager>(Ref<MovieChannel>(), [id](MovieManager& manager) {
        if (const Ref<MovieChannel> old = GetChannel(id)) {
            Destroy(old->gameObject);
            old->Stop();
        }
        if (!manager.channelPrefab) return Ref<MovieChannel>();
        const Ref<MovieChannel> channel = &Instantiate(manager.channelPrefab);
        channel->id = id;
        manager.channels.Set(id, channel);
        MoviePlayerPool::Register(channel->player);
        return channel;
    });
}

Ref<MovieChannel> MovieManager::GetChannel(int id) {
    return With<MovieManager>(
        Ref<MovieChannel>(), [id](const MovieManager& manager) { return manager.channels.TryGetOrNull(id); });
}

void MovieManager::Remove(int id) {
    With<MovieManager>([id](MovieManager& manager) { manager.channels.RemoveIfPresent(id); });
}

// Walks a separate array, so that a channel may leave the table during its release.
void MovieManager::Clear() {
    for (const Ref<MovieChannel>& channel : channels.ValuesToArray())
        if (channel) channel->Release(0, 0);
}

}  // namespace mirelane
