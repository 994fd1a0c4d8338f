/*
 * Chooses, loads and plays one movie at a time, from a file or from an archive's bundle, and keeps
 * a state that others can poll. Choosing a file lets the bundle go, and Play prefers a held bundle
 * to a file name. Files go straight to the video, but clips pass through TakeClip, which waits for
 * the bundle first. The video's events then move the state along, and Finish is the common end for
 * a movie that is over, broken or missing. ReadState restores the choice and lets Resume start it
 * again.
 */
#include "game/audio/movies/movie_player.h"

#include <filesystem>

#include "engine/base/paths.h"
#include "engine/tasks/waits.h"
#include "game/audio/movies/movie_player_pool.h"
#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<MoviePlayer> registeredMoviePlayer;

/// In the folder itself, or in that of a language: the player's own first.
std::string FindMovie(const std::string& name) {
    const std::string folder = JoinPath(Files::ContentFolder(), "movies");
    std::string path;
    for (const std::string& language :
         {std::string(), SystemManager::GetLanguageCode(), SystemManager::GetLanguageCodeAt(1),
          SystemManager::GetLanguageCodeAt(0)}) {
        path = Inside(JoinPath(folder, language), name);
        if (Files::Exists(path)) break;
    }
    // When nothing matches, this is the last path that was tried. It doesn't exist, so HasFile
    // answers false for it.
    return path;
}

/// The player's volume for the sounds of the story.
float EffectVolume() {
    const SettingKeys* keys = GameMain::GetConfigStore();
    return keys ? Parameters::GetFloat(keys->seVolumeKey) : 1;
}

}  // namespace

void MoviePlayer::Awake() {
    video = &gameObject->GetOrAddComponent<VideoPlayer>();
    audio = &gameObject->GetOrAddComponent<AudioSource>();
    video->loop = false;
    video->audio = audio;
    // Only a movie that is still being prepared becomes Prepared; a late event must not undo
    // Playing or Finished.
    video->prepared.AddListener(Bind(this, [this] {
        if (state == MoviePlayerState::Preparing) state = MoviePlayerState::Prepared;
    }));
    video->started.AddListener(Bind(this, [this] { state = MoviePlayerState::Playing; }));
    // If the video still plays at its end, as in a loop, the movie isn't finished.
    video->endReached.AddListener(Bind(this, [this] {
        if (!video->IsPlaying()) Finish();
    }));
    video->failed.AddListener(Bind(this, [this](const std::string& why) {
        // The warning comes first, since Finish clears the file name that it prints.
        Warn("can't be played: " + why);
        Finish();
    }));
}

void MoviePlayer::OnDestroy() {
    Release();
    UpdateDispatcher::RemoveUpdateHandler(0, this);
}

void MoviePlayer::OnUpdate(int) {
    // Worked out anew in each update, so that a changed setting is heard while the movie runs. A
    // base of 0.8, a volume of 0.5 and a setting of 0.5 give 0.2.
    if (IsPlaying()) audio->volume = baseVolume * volume * EffectVolume();
}

void MoviePlayer::Warn(std::string_view what) const {
    const std::string& name = handle ? handle->path : fileName;
    Log::Warning("the movie \"" + name + "\" " + std::string(what), this);
}

// The last test covers a movie that is prepared and waits to be played, which the tests of the
// state leave out.
bool MoviePlayer::IsBusy() const {
    return state == MoviePlayerState::Preparing || IsPlaying() || video->IsPrepared();
}

// A handle is kept, so its clip can be played once more, while a file must be chosen anew.
void MoviePlayer::Finish() {
    fileName.clear();
    url.clear();
    state = MoviePlayerState::Finished;
}

// Files.

void MoviePlayer::SetUrl(const std::string& name) {
    Hold(nullptr);
    // Resume passes fileName itself as the name, so it must not be cleared before this line.
    fileName = name;
    // Cleared before the search, so that one that throws can't leave the previous movie's file
    // behind.
    url.clear();
    if (!name.empty()) Guard(this, [&] { url = FindMovie(name); });  // a save may name anything
    if (HasFile()) video->SetFile(url);
}

bool MoviePlayer::Prepare(const std::string& name) {
    SetUrl(name);
    if (!HasFile()) {
        Finish();
        return false;
    }
    video->Prepare();
    state = MoviePlayerState::Preparing;
    return true;
}

bool MoviePlayer::PlayFile(const std::string& name) {
    if (IsBusy()) return false;
    SetUrl(name);
    return Play();
}

// Archives.

std::string MoviePlayer::FindBundle(int archive, std::string_view name) {
    // Folder and extension are dropped: "clips/intro.mp4" looks for the bundle "intro".
    const std::string plain = std::filesystem::path(name).stem().string();
    for (const std::string& bundle : {plain, VariantName(plain, SystemManager::GetLanguageCode())})
        if (ResourceManager::HasAssetAt(archive, bundle)) return bundle;
    return {};
}

ResourceHandlePtr MoviePlayer::PrepareFromBundleAt(int archive, std::string_view name, int kind) {
    const std::string bundle = FindBundle(archive, name);
    if (bundle.empty()) return nullptr;
    const ResourceHandlePtr found = ResourceManager::LoadAssetAt(archive, bundle, kind);
    // The player adds a reference of its own in Hold, apart from the handle that the caller gets.
    if (found) PrepareHandle(found);
    return found;
}

void MoviePlayer::PrepareHandle(const ResourceHandlePtr& from) {
    Hold(from);
    // Set before TakeClip, which may end in Finished; set afterwards, it could hide that failure.
    state = MoviePlayerState::Preparing;
    TakeClip(false);
}

bool MoviePlayer::PlayHandle(const ResourceHandlePtr& from) {
    if (IsBusy()) return false;
    Hold(from);
    return Play();
}

/// With a reference of its own: nothing else may take the bundle away before the movie has begun.
void MoviePlayer::Hold(const ResourceHandlePtr& next) {
    // Added before the old one is released: if both are the same handle, a count of 1 goes to 2
    // and back, and never to 0.
    if (next) next->AddReference();
    ResourceManager::Release(std::exchange(handle, next), true);
    // TakeClip loads only where there is no clip, so the old movie's must go.
    if (video) video->SetClip(nullptr);
}

Task<> MoviePlayer::TakeClip(bool play) {
    // The member is read anew at each check. If another bundle is chosen meanwhile, the wait goes
    // on for that one.
    co_await Until([this] { return !handle || !handle->IsBusy(); });
    if (!handle) co_return;  // another movie was chosen
    // When two calls have waited for the same handle, the later one finds the clip in place and
    // doesn't load it again.
    if (!video->Clip()) video->SetClip(handle->LoadAsset<MovieClip>(handle->path));
    if (!video->Clip()) {
        // Warn takes the name from the handle, so it has to come before Hold lets go of it.
        Warn("is not in its bundle");
        Hold(nullptr);
        Finish();
    } else if (play) {
        video->Play();
    } else {
        video->Prepare();
    }
}

// Playing.

bool MoviePlayer::Play() {
    // True only means that the clip was accepted. It begins once its bundle is loaded, and the
    // video's started event then sets the state.
    if (handle && !video->IsPrepared()) {
        TakeClip(true);
        return true;
    }
    if (!handle && !HasFile()) {
        // Without a name nothing was asked for, so there is nothing to warn of.
        if (!fileName.empty()) Warn("is missing");
        Finish();
        return false;
    }
    video->Play();
    state = MoviePlayerState::Playing;
    return true;
}

void MoviePlayer::SetPaused(bool paused) {
    if (!IsPlaying() || paused == video->IsPaused()) return;
    if (paused)
        video->Pause();
    else
        video->Play();
    state = paused ? MoviePlayerState::Paused : MoviePlayerState::Playing;
}

// A movie that is still being prepared isn't stopped here.
void MoviePlayer::Stop() {
    if (!IsPlaying()) return;
    video->Stop();
    Finish();
}

void MoviePlayer::Release() {
    // Only once: by the end of the frame the place may have been given to another player.
    if (const int place = std::exchange(index, -1); place >= 0) MoviePlayerPool::Remove(place);
    Hold(nullptr);
}

// Saved states.

void MoviePlayer::WriteState(ByteStreamWriter& writer) const {
    // ReadState takes the values in this same order. The last one tells it whether the fields of a
    // bundle or a file name follow.
    writer.Value(state, volume, audio->volume, baseVolume, handle != nullptr);
    if (handle)
        writer.Value(handle->bundleIndex, handle->kind, handle->path, handle->variant);
    else
        writer.Value(fileName);
}

// Everything that was written is read, even the unused variant, or whatever follows in the stream
// would be misread. If the saved bundle or file can't be had, the handle is null and the name is
// empty, so Resume falls back to Idle.
void MoviePlayer::ReadState(ByteStreamReader& reader) {
    reader.Value(state, volume, audio->volume, baseVolume);
    if (!reader.Read<bool>()) {
        Hold(nullptr);
        reader.Value(fileName);
        return Resume();
    }
    fileName.clear();
    const auto archive = reader.Read<std::int32_t>(), kind = reader.Read<std::int32_t>();
    const auto path = reader.Read<std::string>();
    reader.Read<std::string>();  // its variant, which the name tells too
    ResourceHandlePtr saved;
    if (archive < 0)
        Guard(this, [&] {
            Inside(Files::ContentFolder(), path);  // an error for what lies elsewhere
            saved = ResourceManager::LoadFile(path, kind);
        });
    else if (ResourceManager::HasAssetAt(archive, path))
        saved = ResourceManager::LoadAssetMarkedAt(archive, path, kind);
    Hold(saved);
    ResourceManager::Release(saved);  // the player has a reference of its own
    Resume();
}

void MoviePlayer::Resume() {
    if (handle) {
        if (state == MoviePlayerState::Playing) Play();
        return;
    }
    if (fileName.empty()) state = MoviePlayerState::Idle;
    // A file that was being prepared is prepared again, and one that was playing starts over. A
    // paused one is only chosen, not started.
    switch (state) {
        case MoviePlayerState::Preparing:
        case MoviePlayerState::Prepared: Prepare(fileName); break;
        case MoviePlayerState::Playing:
            SetUrl(fileName);
            Play();
            break;
        case MoviePlayerState::Paused: SetUrl(fileName); break;
        default: break;
    }
}

}  // namespace mirelane
