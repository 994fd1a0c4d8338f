/*
 * Plays a movie into a texture and hands that to a camera, a render texture or a material. A
 * player goes from Idle through Preparing and Prepared to Playing; Prepare, Play and Stop change
 * what is wanted, and StepAll carries it on through Advance. While it plays, Advance moves `time`,
 * and LateUpdate then fetches the picture for it. If there is sound, the mixer pulls it from the
 * same reader, and the picture clock follows how far it was read.
 */
#include "engine/movies/video_player.h"

#include <algorithm>

#include "engine/assets/asset_kind.h"
#include "engine/base/log.h"
#include "engine/pictures/graphics.h"

namespace engine {
namespace {

MovieClip* MakeClip(AssetFile& file) { return new MovieClip(file.name, std::move(file.bytes)); }

const RegisteredAssets clips{AssetKind::Of<MakeClip>(".webm")};
const Registered<VideoPlayer> registeredVideoPlayer;

// Not owned: a player is in here from OnEnable to OnDisable.
std::vector<VideoPlayer*> players;

/// A movie's sound as the mixer takes it. The player ends it.
class MovieSound final : public SoundStream {
public:
    explicit MovieSound(std::shared_ptr<MovieReader> reader) : reader(std::move(reader)) {}
    std::size_t Read(std::span<float> pairs) override {
        reader->ReadSound(pairs);
        // Reports the full length each time, as the reader fills up with silence. So the stream
        // never ends by itself.
        return pairs.size() / 2;
    }
    // Nothing to do: the reader goes from round to round on its own.
    void Rewind() override {}

private:
    // Shared with the player, so the mixer can still read after Stop has let go of the player's
    // own.
    std::shared_ptr<MovieReader> reader;
};

}  // namespace

void VideoPlayer::OnEnable() { players.push_back(this); }
void VideoPlayer::OnDisable() {
    std::erase(players, this);
    Stop();
}

void VideoPlayer::SetFile(std::string newPath) {
    Stop();
    path = std::move(newPath);
    // Prepare prefers a clip to a path, so an old one would hide the new file.
    clip = {};
}

void VideoPlayer::SetClip(const Ref<MovieClip>& newClip) {
    Stop();
    clip = newClip;
    path.clear();
}

void VideoPlayer::Prepare() {
    if (step == Step::Playing) return;
    // A reader that exists is kept. Calling this when already Prepared goes back one step, and
    // `prepared` is invoked again at the next Advance.
    if (step == Step::Idle)
        reader = std::make_shared<MovieReader>(clip ? MovieFile::Source(clip->file) : path);
    step = Step::Preparing;
}

void VideoPlayer::Play() {
    paused = false;
    if (step == Step::Playing) return;
    if (step != Step::Prepared) Prepare();
    // Remembered until Advance finds the movie prepared; nothing starts within this call.
    playWanted = true;
}

void VideoPlayer::Stop() {
    if (voice) voice->stopped = true;
    voice.reset();
    reader.reset();
    step = Step::Idle;
    playWanted = paused = false;
}

void VideoPlayer::StepAll(float delta) {
    // A copy, because event handlers may enable, disable or destroy players meanwhile. A reference
    // to a destroyed one tests false and is passed over.
    const std::vector<Ref<VideoPlayer>> present(players.begin(), players.end());
    for (const Ref<VideoPlayer>& player : present)
        if (player && player->IsRunning()) Guard(player.Get(), [&] { player->Advance(delta); });
}

void VideoPlayer::Advance(float delta) {
    // A movie that has just opened can begin in the same call if Play was wanted.
    if (step == Step::Preparing && reader->IsOpen()) EndPreparing();
    if (IsPlaying())
        KeepTime(static_cast<double>(delta));
    else if (step == Step::Prepared && playWanted && !paused)
        Begin();
}

void VideoPlayer::EndPreparing() {
    try {
        // Throws here if the file couldn't be opened.
        info = reader->Info();
    } catch (...) {
        // Before the event, so that its handler can already set another file and prepare it.
        Stop();
        return failed.Invoke(MessageOf(std::current_exception()));
    }
    step = Step::Prepared;
    // An existing texture of the right size is kept; a movie without pictures has none.
    if (info.width == 0)
        texture.Reset();
    else if (!texture || texture->Width() != info.width || texture->Height() != info.height)
        texture = MakeOwned<Texture>(info.width, info.height);
    prepared.Invoke();
}

void VideoPlayer::Begin() {
    step = Step::Playing;
    playWanted = false;
    time = 0;
    end = info.length;
    if (info.hasSound && Mixer::HasDevice()) {
        voice = std::make_shared<Voice>();
        voice->stream = std::make_unique<MovieSound>(reader);
        // Silent until LateUpdate has set the volume and pan.
        voice->volume = 0;
        Mixer::Add(voice);
    }
    started.Invoke();
}

void VideoPlayer::KeepTime(double delta) {
    time += delta;
    if (voice) {  // Follows the sound, gently, and never stands still.
        const double behind = reader->SoundTime() - time;
        // With a delta of 0.02: 0.05 behind adds 0.005, 0.2 behind jumps the whole way, and 0.3
        // ahead takes back 0.01 rather than 0.03, so time still moves on by 0.01.
        time += behind > 0.1 ? behind : std::max(behind / 10, -delta / 2);
    }
    // `time` isn't set back when looping; for 10 seconds the ends are 10, 20, 30, in line with the
    // reader's times.
    if (time < end) return;
    if (loop)
        end += info.length;
    else
        Stop();
    endReached.Invoke();
}

void VideoPlayer::LateUpdate() {
    if (step != Step::Playing) return;
    // Passed on each frame, so `loop` can be changed while the movie plays.
    reader->SetLooping(loop);
    if (voice) {
        voice->volume = audio && !audio->mute ? audio->volume : 0;
        voice->pan = audio ? audio->pan : 0;
        voice->paused = paused;
    }
    if (!texture) return;
    // Without a new picture the texture keeps the last one. The sizes agree, since the decoder
    // scales each picture to the size the texture was made with.
    if (const auto picture = reader->TakePicture(time))
        std::ranges::copy(picture->pixels, texture->ChangePixels().begin());

    if (const auto* camera = std::get_if<Ref<Camera>>(&target); camera && *camera)
        (*camera)->front = texture;
    else if (const auto* screen = std::get_if<Ref<RenderTexture>>(&target); screen && *screen)
        Graphics::DrawInside(texture, *screen, {0, 0, (*screen)->Size().x, (*screen)->Size().y});
    else if (const auto* renderer = std::get_if<Ref<Renderer>>(&target); renderer && *renderer)
        (*renderer)->GetMaterial()->SetTexture(MaterialValue::MainTexture, texture);
}

}  // namespace engine
