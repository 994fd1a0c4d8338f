/*
 * Hands out numbered places to movie players from a list of fixed length, where null marks a free
 * one. Acquire makes a player and Register seats it, while MoviePlayer::Release gives the place
 * back through Remove. FindFreeIndex answers -1 without a pool, and Acquire and Register rely on
 * that before they use the instance.
 */
#include "game/audio/movies/movie_player_pool.h"

#include "engine/prefab/prefab.h"
#include "engine/scene/transform.h"

namespace mirelane {

static const Registered<MoviePlayerPool> registeredMoviePlayerPool;

void MoviePlayerPool::Awake() {
    if (!CheckInstance()) return;
    // A negative capacity counts as 0, which leaves no places to give.
    players.resize(static_cast<std::size_t>(std::max(capacity, 0)));
    Require(playerPrefab, *this, "playerPrefab");
}

int MoviePlayerPool::FindFreeIndex() {
    return With<MoviePlayerPool>(-1, [](const MoviePlayerPool& pool) {
        // The lowest free place: with 0 and 2 taken, the answer is 1.
        const auto free = std::ranges::find(pool.players, nullptr);
        return free == pool.players.end() ? -1 : static_cast<int>(free - pool.players.begin());
    });
}

// A player must not be registered again before its release: it would take a second place and
// forget the number of its first.
int MoviePlayerPool::Register(const Ref<MoviePlayer>& player) {
    const int index = FindFreeIndex();
    if (index < 0) return index;
    player->index = index;
    player->transform->SetParent(Instance()->transform);
    At(Instance()->players, index) = player;
    return index;
}

Ref<MoviePlayer> MoviePlayerPool::Acquire() {
    // Asked first, so that no player is made without a place to put it.
    if (FindFreeIndex() < 0) return nullptr;
    const Ref<MoviePlayer> player = &Instantiate(Instance()->playerPrefab);
    Register(player);
    return player;
}

int MoviePlayerPool::AcquireFor(decltype(VideoPlayer::target) target) {
    const Ref<MoviePlayer> player = Acquire();
    if (!player) return -1;
    player->video->target = std::move(target);
    return player->index;
}

Ref<MoviePlayer> MoviePlayerPool::Get(int index) {
    return With<MoviePlayerPool>(Ref<MoviePlayer>(), [index](const MoviePlayerPool& pool) {
        return index >= 0 && index < std::ssize(pool.players) ? At(pool.players, index) : nullptr;
    });
}

void MoviePlayerPool::Remove(int index) {
    // Get has checked both the pool and the range. The player's own index isn't touched;
    // MoviePlayer::Release resets it before it calls this.
    if (Get(index)) At(Instance()->players, index) = nullptr;
}

void MoviePlayerPool::Clear() {
    With<MoviePlayerPool>([](MoviePlayerPool& pool) { std::ranges::fill(pool.players, nullptr); });
}

}  // namespace mirelane
