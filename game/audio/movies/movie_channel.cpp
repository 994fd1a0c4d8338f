/*
 * Drives one movie on a screen, from loading through playback to its release and saved state.
 * Setup binds the screen, Prepare or Play loads a movie, and StartPlayback starts it once the
 * player is ready. Step then watches the cues that may end it and carries out the fade that
 * Release began. During fast-forward the player is left alone in these steps and only names and
 * flags are recorded, from which ReadState can later restore the movie.
 */
#include "game/audio/movies/movie_channel.h"

#include "game/audio/movies/movie_manager.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"

namespace mirelane {
namespace {

const Registered<MovieChannel> registeredMovieChannel;

// The kinds of cues: a button each, then a press on the actor.
constexpr std::array cueButtons = [] {
    using enum InputButton;
    return std::array{Start,        Select,      Up,        Right,         Down,         Left,
                      LeftShoulder, LeftTrigger, LeftThumb, RightShoulder, RightTrigger, RightThumb,
                      West,         East,        South,     West,          PadUp,        PadRight,
                      PadDown,      PadRight,    StickUp,   StickRight,    StickDown,    StickLeft,
                      LookUp,       LookRight,   LookDown,  LookLeft};
}();
static_assert(cueButtons.size() == 28);
// The first number after the button indices 0 to 27, so the two cannot clash.
constexpr std::int32_t pressCue = 28;

}  // namespace

void MovieChannel::Setup(const Ref<IMovieScreen>& shownOn) {
    if (!shownOn) return;
    screen = shownOn;
    screen->BindMovieChannel(this);
}

bool MovieChannel::Prepare(const std::string& file) {
    // The old names go first, so a failed call leaves none behind. Play differs: it keeps them
    // until the new movie has been found.
    archiveName.clear();
    fileName.clear();
    pending = started = false;
    if (!screen) return false;
    if (!SystemApi::IsFastForward()) {
        pending = player->Prepare(file);
        if (!pending) return false;
    }
    fileName = file;
    return true;
}

bool MovieChannel::Play(const std::string& archive, const std::string& name) {
    if (archive.empty() || name.empty() || !screen) return false;
    const bool loads = !SystemApi::IsFastForward();
    if (loads && !player->PrepareFromBundle(archive, name, stageResourceKind)) {
        Log::Warning("there is no movie \"" + name + "\"", this);
        return false;
    }
    pending = loads;
    started = false;
    archiveName = archive;
    fileName = name;
    return true;
}

bool MovieChannel::StartPlayback(bool loop, bool partNames) {
    if (!SystemApi::IsFastForward()) {
        if (!screen) return false;
        // With nothing loaded there is nothing to wait for, so this counts as success, but
        // `started` stays as it was.
        if (!player->Handle() && !player->HasFile()) return true;
        // False while the movie is still being prepared, so the caller can ask again later.
        if ((!player->IsPrepared() && !IsFinished()) || !player->Play()) return false;
        player->SetLooping(loop);
    }
    looping = loop;
    partNameFlag = partNames;
    started = true;
    return true;
}

void MovieChannel::SetLooping(bool on) {
    looping = on;
    player->SetLooping(on);
}

void MovieChannel::Release(std::int32_t type, float fadeTime) {
    if (!screen) return;
    screen->FadeMovie(type, fadeTime);
    // With a fade the player runs on until Step has brought the volume to 0; without one it stops
    // here.
    if (fadeTime > 0) {
        volumeFade =
            ValueAnimation::Create(EaseValue::firstId, EaseMode::In, player->Volume(), 0).Play(fadeTime);
    } else {
        player->Stop();
    }
    archiveName.clear();
    fileName.clear();
    pending = false;
    releaseType = type;
}

void MovieChannel::Stop() {
    if (!player) return;
    player->Release();
    player = {};
    screen = {};
    // The id is already -1 when Remove runs, and a second Stop returns at the top because the
    // player is gone.
    MovieManager::Remove(std::exchange(id, -1));
}

void MovieChannel::Step(float deltaTime) {
    if (!player || SystemApi::IsFastForward()) return;
    // Loading counts as pending until the player is first seen playing or finished.
    if (IsPlaying() || IsFinished()) pending = false;
    if (IsPlaying() && !IsPaused()) {  // else the player is at a menu
        const auto triggered =
            std::ranges::find_if(cues, [this](const MovieCue& cue) { return IsCueTriggered(cue); });
        if (triggered != cues.end()) {
            Release(triggered->releaseType, triggered->fadeTime);
            // One cue is enough to release the movie, so the others are dropped and cannot release
            // it again during the fade.
            cues.clear();
        }
    }
    if (volumeFade) {
        player->SetVolume(volumeFade->Update(deltaTime));
        if (!volumeFade->IsPlaying()) {
            // Stopping comes before the volume is put back, or the end of the movie would be heard
            // at full volume.
            player->Stop();
            player->SetVolume(volumeFade->Sample(0));  // the next movie is heard again
            volumeFade.reset();
        }
    }
}

bool MovieChannel::IsCueTriggered(const MovieCue& cue) const {
    if (cue.kind == pressCue) return screen && screen->IsPressed();
    // A kind outside the table never triggers.
    return cue.kind >= 0 && cue.kind < std::ssize(cueButtons) &&
           InputManager::IsPressedButton(0, At(cueButtons, cue.kind));
}

template <class Stream>
void MovieChannel::Serialise(Stream& s) {
    constexpr std::int32_t loops = 1, waits = 2;
    // Two flags share one number: a looping movie that has not started gives 3, a started one
    // without loop gives 0. Reading replaces the number before it is unpacked; writing unpacks the
    // same flags again.
    std::int32_t way = (looping ? loops : 0) | (started ? 0 : waits);
    s.Value(archiveName, fileName, way, partNameFlag);
    looping = way & loops;
    started = !(way & waits);
    SerialiseAnimation(s, volumeFade);
    s.Value(releaseType, cues);
}

void MovieChannel::WriteState(ByteStreamWriter& writer) { Serialise(writer); }

void MovieChannel::ReadState(ByteStreamReader& reader) {
    Serialise(reader);
    // Serialise restores only the field, so the player has to be told as well.
    SetLooping(looping);
    const bool isClip = player->PrepareFromBundle(archiveName, fileName, stageResourceKind) != nullptr;
    // A movie that had not started is only prepared and waits for StartPlayback, while a started
    // one plays at once. Either way the bundle is tried before the plain file.
    if (!started)
        pending = isClip || player->Prepare(fileName);
    else if (isClip)
        player->Play();
    else
        player->PlayFile(fileName);
}

}  // namespace mirelane
