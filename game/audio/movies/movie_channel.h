#pragma once

#include "game/animation/value_animation.h"
#include "game/audio/movies/movie_player.h"

namespace mirelane {

class MovieChannel;

/// An actor that movies are shown on.
struct IMovieScreen {
    virtual ~IMovieScreen() = default;
    virtual void BindMovieChannel(const Ref<MovieChannel>& channel) = 0;
    /// It leaves with its movie: 1 fades it out, 2 turns it black, and any other kind does nothing.
    virtual void FadeMovie(std::int32_t kind, float seconds) = 0;
    /// The player has just begun to press it.
    virtual bool IsPressed() const = 0;
};

/// What ends a movie early: a button, or a press on its actor.
struct MovieCue {
    std::int32_t kind = 30;  // no trigger
    std::int32_t releaseType = 0;
    float fadeTime = 0;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(kind, releaseType, fadeTime);
    }
};

/// Plays the movie of one actor. Snapshots remember it, and a restored one begins anew. While the story runs
/// through unseen, it only notes what was asked for.
class MovieChannel final : public Component {
public:
    int id = -1;  // the movie manager's number for it; -1 once it is over
    Ref<MoviePlayer> player;
    std::int32_t releaseType = 0;  // of the last release
    bool partNameFlag = false;     // the actor is drawn as a movie, not as a sprite

    void Setup(const Ref<IMovieScreen>& shownOn);

    // Both prepare a movie; false when there is none of that name.
    bool Prepare(const std::string& file);
    bool Play(const std::string& archive, const std::string& name);
    /// False until the movie is prepared. True, too, when there is none to wait for.
    bool StartPlayback(bool loop, bool partNames);

    /// The movie ends, and its actor leaves in the way that the type says; with a fade the sound goes along.
    void Release(std::int32_t type, float fadeTime);
    /// Gives up the player and its place.
    void Stop();

    void AddCue(std::int32_t kind, std::int32_t release, float fadeTime) {
        cues.push_back({kind, release, fadeTime});
    }
    void SetLooping(bool on);
    void SetPaused(bool paused) {
        if (player) player->SetPaused(paused);
    }
    void SetVolume(float volume) {
        if (player) player->SetVolume(volume);
    }

    bool IsIdle() const { return StateOfPlayer() == MoviePlayerState::Idle; }
    /// Chosen, but not yet seen.
    bool IsPreparing() const { return pending || StateOfPlayer() == MoviePlayerState::Preparing; }
    bool IsPlaying() const { return player && player->IsPlaying(); }
    bool IsFinished() const { return StateOfPlayer() == MoviePlayerState::Finished; }
    bool IsPrepared() const { return player && player->IsPrepared(); }
    bool IsPaused() const { return player && player->IsPaused(); }
    bool IsLooping() const { return player && player->IsLooping(); }
    int PlayerIndex() const { return player ? player->index : -1; }
    float Volume() const { return player ? player->Volume() : 0; }
    const std::string& FileName() const { return fileName; }

    /// Called by its actor in each frame.
    void Step(float deltaTime);

    void WriteState(ByteStreamWriter& writer);
    void ReadState(ByteStreamReader& reader);

    void Awake() override { player = &gameObject->GetOrAddComponent<MoviePlayer>(); }
    void OnDestroy() override { Stop(); }

private:
    MoviePlayerState StateOfPlayer() const { return player ? player->State() : MoviePlayerState::Idle; }
    bool IsCueTriggered(const MovieCue& cue) const;
    template <class Stream>
    void Serialise(Stream& s);

    Ref<IMovieScreen> screen;
    std::string archiveName, fileName;  // what was asked for; a file has no archive
    bool pending = false;
    bool started = false;  // by the script
    bool looping = false;
    std::optional<ValueAnimation> volumeFade;
    std::vector<MovieCue> cues;
};

}  // namespace mirelane
