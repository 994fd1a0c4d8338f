#pragma once

#include <variant>

#include "engine/movies/movie_clip.h"
#include "engine/movies/movie_reader.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/renderer.h"
#include "engine/prefab/event.h"
#include "engine/sound/audio_source.h"

namespace engine {

/// Plays a movie. What it tells comes at the beginning of a later frame, never inside a call.
class VideoPlayer final : public Component {
public:
    bool loop = false;
    /// Gives the sound its volume and its pan; without one the movie is silent.
    Ref<AudioSource> audio;
    /// Where the picture is shown: in front of all that a camera sees, in another picture, or on a renderer.
    std::variant<std::monostate, Ref<Camera>, Ref<RenderTexture>, Ref<Renderer>> target;

    Event<> prepared, started;
    Event<> endReached;         // it has stopped, unless it loops
    Event<std::string> failed;  // with the reason

    // What was set last is played. It ends the one before.
    void SetFile(std::string path);
    void SetClip(const Ref<MovieClip>& clip);
    Ref<MovieClip> Clip() const { return clip; }

    void Prepare();
    /// Prepares the movie first where that was not done. After a pause it goes on.
    void Play();
    void Pause() { paused = true; }
    /// It must be prepared again.
    void Stop();

    bool IsPrepared() const { return step >= Step::Prepared; }
    bool IsPlaying() const { return step == Step::Playing && !paused; }
    bool IsPaused() const { return paused; }

    // Once it is prepared.
    const MovieInfo& Info() const { return info; }
    /// Null for a movie without pictures.
    Ref<Texture> GetTexture() const { return texture; }

    void LateUpdate() override;
    void OnEnable() override;
    void OnDisable() override;

    /// The loop's step.
    static void StepAll(float delta);

private:
    enum class Step { Idle, Preparing, Prepared, Playing };

    void Advance(float delta);
    void EndPreparing();
    void Begin();
    void KeepTime(double delta);

    std::string path;
    Ref<MovieClip> clip;
    std::shared_ptr<MovieReader> reader;
    std::shared_ptr<Voice> voice;
    MovieInfo info;
    Owned<Texture> texture;  // keeps the last picture

    Step step = Step::Idle;
    bool playWanted = false, paused = false;
    double time = 0, end = 0;  // of this round; both count from the first one's beginning
};

}  // namespace engine
