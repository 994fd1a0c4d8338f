#pragma once

#include "engine/assets/files.h"
#include "engine/movies/video_player.h"
#include "game/foundation/update_dispatcher.h"
#include "game/resources/resource_manager.h"

namespace mirelane {

/// Scripts and saves know the numbers.
enum class MoviePlayerState : std::int32_t { Idle, Finished, Preparing, Prepared, Playing, Paused };

/// Plays a movie of the game: a file of content/movies/, or a clip out of an archive, whose bundle goes by
/// the same name. Both may have variants for the languages. A movie that is missing or broken is logged and
/// counts as finished, so that nobody waits for it.
class MoviePlayer final : public Component, public IUpdateHandler {
public:
    float baseVolume = 0.8f;  // set by the scene
    int index = -1;           // in the pool
    Ref<VideoPlayer> video;

    // Where its pictures go.
    void SetTargetCamera(const Ref<Camera>& camera) { video->target = camera; }
    void SetTargetTexture(const Ref<RenderTexture>& texture) { video->target = texture; }
    void SetTargetMaterialRenderer(const Ref<Renderer>& renderer) { video->target = renderer; }
    Ref<engine::Texture> Texture() const { return video->GetTexture(); }

    // Files. False where there is none of that name.
    void SetUrl(const std::string& name);
    bool Prepare(const std::string& name);
    /// Not while another movie is prepared or played.
    bool PlayFile(const std::string& name);
    bool HasFile() const { return Files::Exists(url); }
    const std::string& FileName() const { return fileName; }

    // Archives. Null where there is none of that name.
    /// The bundle of a movie, or else its variant for the player's language; empty when there is neither.
    static std::string FindBundle(int archive, std::string_view name);
    ResourceHandlePtr PrepareFromBundle(std::string_view archive, std::string_view name, int kind) {
        return PrepareFromBundleAt(ResourceManager::GetBundleIndex(archive), name, kind);
    }
    ResourceHandlePtr PrepareFromBundleAt(int archive, std::string_view name, int kind);
    void PrepareHandle(const ResourceHandlePtr& from);
    bool PlayHandle(const ResourceHandlePtr& from);
    const ResourceHandlePtr& Handle() const { return handle; }

    /// Plays the movie that was chosen last. A clip begins as soon as it is loaded.
    bool Play();
    void SetPaused(bool paused);
    void Stop();
    /// Leaves the pool and gives the bundle back.
    void Release();

    MoviePlayerState State() const { return state; }
    bool IsPlaying() const { return state == MoviePlayerState::Playing || state == MoviePlayerState::Paused; }
    bool IsIdle() const { return state == MoviePlayerState::Idle; }
    bool IsPreparing() const { return state == MoviePlayerState::Preparing; }
    bool IsFinished() const { return state == MoviePlayerState::Finished; }
    bool IsPrepared() const { return video->IsPrepared(); }
    bool IsPaused() const { return video->IsPaused(); }
    bool IsLooping() const { return video->loop; }
    void SetLooping(bool on) { video->loop = on; }
    float Volume() const { return volume; }
    void SetVolume(float newVolume) { volume = Clamp01(newVolume); }

    // The state tells which movie is played; a restored one begins anew.
    void WriteState(ByteStreamWriter& writer) const;
    void ReadState(ByteStreamReader& reader);

    void Awake() override;
    void Start() override { UpdateDispatcher::AddToUpdateGroupZero(this); }
    void OnDestroy() override;
    void OnUpdate(int group) override;
    static void Describe(auto& v) { v.Field("baseVolume", &MoviePlayer::baseVolume); }

private:
    bool IsBusy() const;
    void Hold(const ResourceHandlePtr& next);
    Task<> TakeClip(bool play);
    void Resume();
    void Finish();
    void Warn(std::string_view what) const;

    Ref<AudioSource> audio;
    MoviePlayerState state = MoviePlayerState::Idle;
    float volume = 1;
    std::string fileName, url;  // the movie's name, and its file
    ResourceHandlePtr handle;   // null for a file
};

}  // namespace mirelane
