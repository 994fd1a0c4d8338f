#pragma once

#include <array>
#include <optional>

#include "engine/assets/bundle.h"
#include "engine/particles/particle_system.h"
#include "game/actors/scene_object.h"

namespace mirelane {

/// What an effect is made of.
struct EffectSpawnRequest {
    std::int32_t kind = -1;    // a number that belongs to the scripts
    std::string resourceName;  // its bundle in the stage's archive
    std::string prefabName;    // in that bundle
    float prewarm = 0;         // seconds that it seems to have run for when it appears
    /// Chooses the layer of the effect's object: 0 is that of the actors, and a transition leaves those on 1
    /// to 3 alone. With any other number the prefab keeps its own.
    std::int32_t layerIndex = -1;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(kind, resourceName, prefabName, prewarm, layerIndex);
    }
};

/// A particle effect on the stage. Like an actor it gets ready unseen, and appears with the next line.
class EffectRecord final : public Component, public StageLife {
public:
    /// What a request's layer index chooses from.
    static constexpr std::array<int, 4> layerTable{presentLayer, 8, 9, 11};

    /// False when the archive can't supply its bundle.
    bool Request(int newId, EffectSpawnRequest newRequest);
    /// Its number with the controller.
    int Id() const { return id; }

    bool IsActive() const { return modes.Get(Mode::Active); }
    /// As it was last told, whatever its particles do.
    bool IsPlaying() const { return modes.Get(Mode::Playing); }
    bool IsPaused() const { return paused; }

    /// Switches its object on and off.
    void SetActive(bool on);
    /// What plays before it appears goes on then, in place of beginning anew.
    void SetPlaying(bool on);
    void SetPaused(bool on);
    /// For a while that all effects stand still. One that was paused by itself stays so.
    void PauseSystems(bool pause);
    /// Beware: on hides it when the stage is next refreshed. Off lets it play out, and then it ends.
    void SetLooping(bool looping);

    /// Takes the modes of `Dismiss`.
    void SetEndMode(std::int32_t mode) { Dismiss(mode); }

    /// Gives its bundle back and takes its particles away at once. It goes itself at the frame's end.
    void ReleaseObjects();
    /// True until the effect has gone, also while it is on its way out.
    bool IsAlive() const { return state != State::Finished; }
    // Before its systems are made they count as stopped.
    bool IsSystemPlaying() const { return root && root->IsPlaying(); }
    bool IsSystemPaused() const { return root && root->IsPaused(); }
    bool IsSystemStopped() const { return !root || root->IsStopped(); }

    // They read as they were set: an angle of -10 stays one. Single axes go by `SetProperty`.
    Vector3 Position() const { return pose.position; }
    Vector3 Rotation() const { return pose.rotation; }
    Vector3 Scale() const { return pose.scale; }
    void SetPosition(Vector3 position) { SetPose({position, pose.rotation, pose.scale}); }
    void SetRotation(Vector3 degrees) { SetPose({pose.position, degrees, pose.scale}); }
    void SetScale(Vector3 scale) { SetPose({pose.position, pose.rotation, scale}); }

    int GetLayer() const { return layer; }
    /// The layer of all its particle systems, which bring their own when they are made.
    void SetLayer(int newLayer);
    /// Like SceneObject::RefreshVisibility and MoveToBackLayer.
    void RefreshLayer();
    void LeaveBaseLayer();

    Ref<SceneObject> linkedObject;  // ends with it
    void DetachChildLink() override;

    void Step(float dt);

    DisplayKind Kind() const override { return DisplayKind::Effect; }
    float GetProperty(int property) const override;
    void SetProperty(int property, float value) override;
    std::int32_t GetUserValue() const override { return request.kind; }
    bool IsSaved() const override { return StageLife::IsSaved() && !playsOut; }

    void Write(ByteStreamWriter& writer);
    void WriteState(ByteStreamWriter& writer) override { Write(writer); }
    /// Goes on behind the request, which was read when the effect was made.
    void Read(ByteStreamReader& reader);

    void Awake() override { modes.Set(Mode::Active); }
    void OnDestroy() override { Destroy(gameObject); }

private:
    enum class State { Preparing, Ready, Running, Finished };
    /// Saves hold the modes under these numbers.
    enum class Mode { Active = 8, Playing = 9, Refreshed = 11 };

    struct Pose {
        Vector3 position, rotation, scale{1, 1, 1};

        /// One of its nine numbers; null for another property.
        float* Find(int property);
    };

    void LoadStep();
    void MakeSystems(const Ref<GameObject>& prefab);
    void StartStep();
    void RunStep(float dt);
    void PlayOut();
    void SetPose(const Pose& newPose);

    int id = -1;
    int layer = presentLayer;
    Pose pose;
    State state = State::Preparing;
    FlagSet modes{12};
    bool paused = false, playsOut = false;

    EffectSpawnRequest request;
    std::optional<ResourceEntry> resource;
    std::optional<AssetRequest> prefabRequest;
    Ref<ParticleSystem> root;  // with others below it; null before they are made
};

/// On the root of each effect's prefab: tells whose it is.
class EffectLink final : public Component {
public:
    Ref<EffectRecord> record;

    void Clear() { record = {}; }
};

}  // namespace mirelane
