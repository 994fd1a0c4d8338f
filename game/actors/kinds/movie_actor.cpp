/*
 * Shows a movie on an actor, through a channel that it gets from the MovieManager. Scripts
 * prepare, play, stop and finish the movie; Run steps the channel and puts its current picture on
 * the view. The channel reports back through BindMovieChannel and FadeMovie. Most functions accept
 * that there is no channel yet, since one is made only by PrepareMovie or by a restore.
 */
#include "game/actors/kinds/movie_actor.h"

#include "engine/scene/transform.h"
#include "game/audio/movies/movie_manager.h"
#include "game/core/game_state_controller.h"
#include "game/core/story/scene_geometry_helper.h"
#include "game/core/system_api.h"

namespace mirelane {
namespace {

const Registered<MovieActor> registeredMovieActor;

}  // namespace

// What scripts do.

void MovieActor::PrepareMovie(const std::string& archive, const std::string& name) {
    if (name.empty()) return;
    if (!channel) {
        // Setup is handed this actor so that the channel can bind itself through BindMovieChannel;
        // that is why `channel` is asked for again below.
        if (const auto made = MovieManager::FindOrCreate(slotIndex)) made->Setup(this);
    } else if (!channel->IsIdle()) {
        // A channel that is busy keeps its movie, and the new name is dropped.
        return;
    }
    if (channel && !channel->Prepare(name)) channel->Play(archive, name);
}

bool MovieActor::PlayMovie(bool loop, bool partNames) {
    if (!channel) return true;
    if (!channel->StartPlayback(loop, partNames)) return false;
    gameObject->name = "movie " + channel->FileName();
    RenewLook();
    RequestReveal();
    return true;
}

void MovieActor::StopMovie(std::int32_t kind, float fadeTime) {
    if (channel) channel->Release(kind, SystemApi::IsFastForward() ? 0 : fadeTime);
    if (!channel || !channel->IsPlaying()) Hide();  // else it is still fading
}

std::optional<std::int32_t> MovieActor::FinishMovie() {
    std::int32_t kind = 0;
    if (channel) {
        const bool goesOn = channel->IsPreparing() || channel->IsPlaying();
        // No value means that the movie goes on and the caller has to ask again. Fast forward
        // doesn't wait for it.
        if (goesOn && !SystemApi::IsFastForward()) return std::nullopt;
        // Read before the release, which passes a kind of its own, 0.
        kind = channel->releaseType;
        channel->Release(0, 0);
    }
    Hide();
    return kind;
}

void MovieActor::SetMoviePaused(bool paused) {
    if (channel) channel->SetPaused(paused);
}

// Sets the pause anew at each call. Without a controller the game counts as running.
void MovieActor::Update() { SetMoviePaused(!With<GameStateController>(true, &GameStateController::CanRun)); }

// On the stage.

bool MovieActor::Run() {
    if (!channel) return true;
    HideWhenPrepared();
    channel->Step(SystemApi::GetScaledDeltaTime());
    // The player is asked only while the channel plays; otherwise the view keeps its last picture.
    const Ref<Texture> picture = channel->IsPlaying() ? channel->player->Texture() : nullptr;
    if (!picture || picture == view->GetTexture()) return true;
    BindTexture(picture);
    SetBaseSize({picture->Size(), 1});
    return true;
}

void MovieActor::HideWhenPrepared() {
    if (channel && channel->IsFinished() && !hidden) Hide();
}

void MovieActor::Hide() {
    hidden = true;
    RefreshVisibility();
}

void MovieActor::FitTo(Vector2 pixels) {
    // A size of 1 keeps the movie's own pixels on that axis, any other replaces them: 1280 by 720
    // with a size of 640 and 1 becomes 640 by 720.
    if (GetSize().x != 1) pixels.x = GetSize().x;
    if (GetSize().y != 1) pixels.y = GetSize().y;
    baseSize = {pixels, 1};
    view->transform->SetLocalScale({pixels / RendererView::pixelsPerUnit, 1});
    FillParent(pixels / RendererView::pixelsPerUnit);
}

void MovieActor::OnSizeChanged() { view->GetTexture() ? RefreshTextureSize() : SetBaseSize(GetSize()); }

void MovieActor::RenewLook() {
    if (channel->partNameFlag) ResetShaderNames();
    SelectShader(GetShaderIndex());
}

std::string_view MovieActor::LookOf(int list, int index) const {
    constexpr std::array<std::string_view, 5> looks{"movie", "movie-add", "movie", "movie-multiply",
                                                    "movie-multiply"};
    // Other lists, and indices from 5 on, fall back to the looks of SceneObject.
    const bool isMovie = hasMovieLooks && list == 0 && index < std::ssize(looks);
    return isMovie ? At(looks, index) : SceneObject::LookOf(list, index);
}

// What the channel asks of it.

void MovieActor::BindMovieChannel(const Ref<MovieChannel>& bound) {
    channel = bound;
    gameObject->name = "movie";
}

void MovieActor::FadeMovie(std::int32_t kind, float seconds) {
    const auto fade = [&](int track, float value) {
        // A running animation is cleared first, even without a fade, or it could overwrite the end
        // value set below.
        colours.Clear(track);
        if (seconds > 0)
            colours.Apply(track,
                          ValueAnimation::Create(EaseValue::firstId, EaseMode::In, value, 0).Play(seconds));
    };
    // Kind 1 fades the opacity out and kind 2 darkens the colour to black; any other leaves the
    // actor as it is.
    if (kind == 1) {
        fade(MotionTrackSet::opacityChannel, colours.opacity);
        if (seconds <= 0) colours.opacity = 0;
    } else if (kind == 2) {
        fade(0, colours.colour.r);
        fade(1, colours.colour.g);
        fade(2, colours.colour.b);
        if (seconds <= 0) colours.colour = Color::Black();
    }
}

bool MovieActor::IsPressed() const {
    const auto target = GetComponent<PickTargetBase>();
    return target && target->HitStarted();
}

// Snapshots.

void MovieActor::WriteState(ByteStreamWriter& writer) {
    SceneObject::WriteState(writer);
    // The flag tells ReadState whether a channel's state follows.
    writer.WriteBool(static_cast<bool>(channel));
    if (channel) channel->WriteState(writer);
}

void MovieActor::ReadState(ByteStreamReader& reader) {
    SceneObject::ReadState(reader);
    if (!reader.Read<bool>()) return;
    // Setup must have bound the channel before its state is read in the next line.
    MovieManager::FindOrCreate(slotIndex)->Setup(this);
    channel->ReadState(reader);
    RenewLook();
}

void MovieActor::Release() {
    SceneObject::Release();
    if (!channel) return;
    Destroy(channel->gameObject);
    channel->Stop();
}

}  // namespace mirelane
