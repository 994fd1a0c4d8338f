#pragma once

#include "game/actors/scene_object.h"
#include "game/audio/movies/movie_channel.h"

namespace mirelane {

/// A movie on the stage. Nothing can be seen of it until the movie begins, and it hides when that is over.
class MovieActor final : public SceneObject, public IMovieScreen {
public:
    MovieActor() : SceneObject(DisplayKind::Movie, {0.5f, 0.5f, 1}) { fitToTexture = false; }

    Ref<MovieChannel> channel;  // null before the first movie

    // For scripts.

    /// A file of content/movies/, or else a clip of the archive. An actor that has its movie keeps it.
    void PrepareMovie(const std::string& archive, const std::string& name);
    /// False while the movie is not prepared yet: try again later. `partNames` draws it with the shaders for
    /// movies.
    bool PlayMovie(bool loop, bool partNames);
    /// 1 fades it out, 2 turns it black; any other kind just ends it.
    void StopMovie(std::int32_t kind, float fadeTime);
    /// None while the movie goes on. Then the actor hides, and this is the kind that its movie was stopped
    /// in.
    std::optional<std::int32_t> FinishMovie();
    void SetMoviePaused(bool paused);
    bool IsMoviePreparing() const { return channel && channel->IsPreparing(); }
    bool IsMoviePrepared() const { return channel && channel->IsPrepared(); }
    bool IsMoviePlaying() const { return channel && channel->IsPlaying(); }
    bool IsMoviePaused() const { return channel && channel->IsPaused(); }
    float GetMovieVolume() const { return channel ? channel->Volume() : 0; }
    void SetMovieVolume(float volume) {
        if (channel) channel->SetVolume(volume);
    }

    /// Lays the actor out for pictures of that many pixels. A size that scripts have given it is in pixels
    /// too, and wins on each axis where it is not 1.
    void SetBaseSize(Vector3 pixels) override { Settle(pixels.XY(), {0.5f, 0.5f}); }
    /// From now on the first five looks are drawn with the shaders for movies.
    void ResetShaderNames() { hasMovieLooks = true; }
    void SelectShader(int index) { SetShaderIndex(index); }
    /// In spite of its name it hides the actor once the movie is over.
    void HideWhenPrepared();

    void BindMovieChannel(const Ref<MovieChannel>& bound) override;
    void FadeMovie(std::int32_t kind, float seconds) override;
    bool IsPressed() const override;

    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;

    /// The movie waits for a player who is at a menu.
    void Update() override;

protected:
    void Release() override;
    void OnSizeChanged() override;
    void FitTo(Vector2 pixels) override;
    bool Run() override;

private:
    std::string_view LookOf(int list, int index) const override;
    void RenewLook();
    void Hide();

    bool hasMovieLooks = false;
};

/// The registry's name for this kind of actor.
using RegistryGraphicB = MovieActor;

}  // namespace mirelane
