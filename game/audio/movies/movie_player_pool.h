#pragma once

#include "game/audio/movies/movie_player.h"

namespace mirelane {

/// Gives the game's movie players their places, and makes new ones. Without a pool the answers are -1 or
/// null.
class MoviePlayerPool final : public SingletonBehaviour<MoviePlayerPool> {
public:
    Ref<MoviePlayer> playerPrefab;
    int capacity = 16;

    /// Null when all places are taken.
    static Ref<MoviePlayer> Acquire();
    // The same; these answer the place, or -1.
    static int AcquireForCamera(const Ref<Camera>& camera) { return AcquireFor(camera); }
    static int AcquireForTexture(const Ref<RenderTexture>& texture) { return AcquireFor(texture); }
    static int AcquireForRenderer(const Ref<Renderer>& renderer) { return AcquireFor(renderer); }
    /// For a player that somebody else has made. It moves below the pool.
    static int Register(const Ref<MoviePlayer>& player);

    static Ref<MoviePlayer> Get(int index);
    static void Remove(int index);
    /// The players go on without their places.
    static void Clear();
    static int FindFreeIndex();

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("playerPrefab", &MoviePlayerPool::playerPrefab);
        v.Field("capacity", &MoviePlayerPool::capacity);
    }

private:
    static int AcquireFor(decltype(VideoPlayer::target) target);

    std::vector<Ref<MoviePlayer>> players;
};

}  // namespace mirelane
