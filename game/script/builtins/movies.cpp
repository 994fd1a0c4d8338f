/*
 * Lets scripts prepare, play and end movies in the slots of movie actors. PrepareMovie comes
 * first, as PlayMovie waits for it and a cue needs the channel that the movie plays on.
 */
#include "game/script/builtins/movies.h"

#include "game/actors/kinds/movie_actor.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/script/builtins/stage_access.h"

namespace mirelane {

// Null for an empty slot and for an actor of another kind, which is why the calls below pass over
// both.
static Ref<MovieActor> MovieAt(int slot) { return ActorAt(slot).As<MovieActor>(); }

void PrepareMovie::Execute(int slot, const std::string& name) {
    if (const auto movie = MovieAt(slot)) movie->PrepareMovie(GameMain::GetIndexedString(0), name);
}

// Loads the asset ahead out of the same archive that Execute names, without touching the slot.
void PrepareMovie::DryRun(int, const std::string& name) {
    if (name.empty() || SystemApi::IsFastForward()) return;
    const std::string archive = GameMain::GetIndexedString(0);
    ResourceManager::LoadAsset(
        archive, MoviePlayer::FindBundle(ResourceManager::GetBundleIndex(archive), name), stageResourceKind);
}

Flow PlayMovie::Execute(int slot, int mode, bool partNames) {
    const auto movie = MovieAt(slot);
    // With another mode or no movie the script goes on, as waiting would never end.
    const bool plays = movie && (mode == 1 || mode == 2);
    return !plays || movie->PlayMovie(mode == 2, partNames) ? Flow::Next : Flow::Retry;
}

void AddMovieCue::Execute(int slot, int trigger, float fadeTime, int way) {
    const auto movie = MovieAt(slot);
    if (movie && movie->channel) movie->channel->AddCue(trigger, way, fadeTime);
}

void StopMovie::Execute(int slot, float fadeTime, int way) {
    if (const auto movie = MovieAt(slot)) movie->StopMovie(way, fadeTime);
}

std::optional<int> FinishObjectMovie::Execute(int slot) {
    const auto movie = MovieAt(slot);
    // Without a movie this is 0 and not an empty result, which would keep the script waiting.
    return movie ? movie->FinishMovie() : 0;
}

}  // namespace mirelane
