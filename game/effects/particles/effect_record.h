#pragma once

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

/// A particle effect on the stage. Like an actor it gets ready unseen, and appears with the next line. Its
/// place, angles and scale are its transform's.
class EffectRecord final : public Component, public StageLife {
public:
    /// False when the archive can't supply its bundle.
    bool Request(EffectSpawnRequest newRequest);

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

    bool IsAlive() const { return !endRequested; }
    // Before its systems are made they count as stopped.
    bool IsSystemPlaying() const { return root && root->IsPlaying(); }
    bool IsSystemPaused() const { return root && root->IsPaused(); }
    bool IsSystemStopped() const { return !root || root->IsStopped(); }

    Vector3 Position() const { return transform->LocalPosition(); }
    Vector3 Rotation() const { return transform->LocalAngles(); }
    Vector3 Scale() const { return transform->LocalScale(); }
    void SetPosition(Vector3 position) { transform->SetLocalPosition(position); }
    void SetRotation(Vector3 degrees) { transform->SetLocalAngles(degrees); }
    void SetScale(Vector3 scale) { transform->SetLocalScale(scale); }

    /// Like SceneObject::RefreshVisibility and MoveToBackLayer.
    void RefreshLayer();
    void LeaveBaseLayer();

    Ref<SceneObject> linkedObject;  // ends with it
    void DetachChildLink() override;

    void Step(float dt);

    DisplayKind Kind() const override { return DisplayKind::Effect; }
    float GetProperty(int property) const override;
    void SetProperty(int property, float value) override { motions->SetValue(property, value); }
    std::int32_t GetUserValue() const override { return request.kind; }
    bool IsSaved() const override { return StageLife::IsSaved() && !playsOut; }

    void Write(ByteStreamWriter& writer);
    void WriteState(ByteStreamWriter& writer) override { Write(writer); }
    /// Goes on behind the request, which was read when the effect was made.
    void Read(ByteStreamReader& reader);

    void Awake() override;
    void OnDestroy() override { Destroy(gameObject); }

private:
    enum class State { Preparing, Ready, Running };
    /// Saved, with these numbers.
    enum class Mode { Active = 8, Playing = 9, Refreshed = 11 };

    void Prepare();
    void MakeSystems();
    void Appear();
    void Run(float dt);
    void PlayOut();
    void SetLayer(int layer);
    template <class Stream>
    void Serialise(Stream& s);

    State state = State::Preparing;
    FlagSet modes{12};
    bool paused = false, playsOut = false;

    EffectSpawnRequest request;
    std::optional<ResourceEntry> resource;
    Ref<ParticleSystem> root;  // with others below it; null before they are made
    Ref<MotionTrackPlayer> motions;
};

/// On the root of each effect's prefab: tells whose it is.
class EffectLink final : public Component {
public:
    Ref<EffectRecord> record;
};

}  // namespace mirelane
