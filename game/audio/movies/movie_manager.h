#pragma once

#include "game/audio/movies/movie_channel.h"
#include "game/core/story/story.h"

namespace mirelane {

/// The movies of the running story: a channel for each actor that shows one, under the number of its slot.
/// Without a manager there are none.
class MovieManager final : public SingletonBehaviour<MovieManager>, public IStoryPart {
public:
    Ref<MovieChannel> channelPrefab;

    /// Always makes a new channel; the one that had the number before is over.
    static Ref<MovieChannel> FindOrCreate(int id);
    static Ref<MovieChannel> GetChannel(int id);
    static void Remove(int id);
    /// All movies end at once; their channels stay.
    static void ReleaseAll() { With<MovieManager>(&MovieManager::Clear); }

    void Clear() override;

    void Awake() override;
    static void Describe(auto& v) { v.Field("channelPrefab", &MovieManager::channelPrefab); }

private:
    KeyedTable<int, Ref<MovieChannel>> channels;
};

}  // namespace mirelane
