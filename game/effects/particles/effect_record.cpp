/*
 * Takes one effect from its request through loading, waiting and running to its release. `Step`
 * moves it from `Preparing` to `Ready` to `Running`; a request to end becomes `ended` in the next
 * step, and the controller then calls `ReleaseObjects`. Scripts may call the setters at any time:
 * what they ask is noted in the record, and the particle systems are touched only once `root`
 * exists.
 */
#include "game/effects/particles/effect_record.h"

#include "engine/base/clock.h"
#include "engine/prefab/prefab.h"
#include "game/core/system_api.h"

namespace mirelane {
namespace {

const Registered<EffectRecord> registeredEffectRecord;
const Registered<EffectLink> registeredEffectLink;

}  // namespace

bool EffectRecord::Request(int newId, EffectSpawnRequest newRequest) {
    id = newId;
    request = std::move(newRequest);
    // Reads the name from the member, since `newRequest` has been moved from.
    resource.emplace(request.resourceName);
    return resource->IsKnown();
}

void EffectRecord::ReleaseObjects() {
    if (root) {
        root->Stop();
        root->Clear();
    }
    root = {};
    resource.reset();
    state = State::Finished;
    Destroy(this);
}

// Each frame.

void EffectRecord::Step(float dt) {
    if (endRequested) {
        ended = true;
        return;
    }
    // These are separate checks, not alternatives, so an effect whose prefab is ready and whose
    // reveal was asked for can load, start and run in the same frame.
    if (state == State::Preparing) LoadStep();
    if (state == State::Ready && revealRequested) StartStep();
    if (state == State::Running) RunStep(dt);
}

void EffectRecord::LoadStep() {
    if (!prefabRequest) {
        // Nothing is loaded while the story is skipped ahead. `activated` is set all the same, but
        // the state stays `Preparing`, so an effect that doesn't play out loads in the first step
        // afterwards.
        if (SystemApi::IsFastForward()) {
            activated = true;
            if (playsOut) SetEndMode(0);  // else it would come up, long after its time, only to die out
            return;
        }
        if (!resource->IsReady()) return;
        if (resource->handle)
            prefabRequest = resource->handle->LoadAssetAsync<GameObject>(request.prefabName);
    }
    if (prefabRequest && !prefabRequest->IsDone()) return;

    // Null also when the resource is ready but has no handle; `MakeSystems` then throws, and the
    // effect ends.
    const auto prefab = prefabRequest ? prefabRequest->Asset().As<GameObject>() : nullptr;
    // The story would wait for ever for one that can't be had.
    if (!Guard(this, [&] { MakeSystems(prefab); })) return SetEndMode(0);
    activated = true;
    state = State::Ready;
}

void EffectRecord::MakeSystems(const Ref<GameObject>& prefab) {
    if (!prefab) throw StateError("there is no effect " + request.prefabName + " in " + request.resourceName);
    Transform& made = Instantiate(prefab, transform).GetTransform();
    root = RequireComponent<ParticleSystem>(made);
    RequireComponent<EffectLink>(made)->record = this;
    // The pose belongs to this record's own object, so the instance below it is set to neutral,
    // and whatever offset the prefab had doesn't add to it.
    made.SetLocalPosition({});
    made.SetLocalRotation({});
    made.SetLocalScale({1, 1, 1});
    // An index outside the table leaves the prefab's own layer, and `layer` takes over whichever
    // it is.
    if (request.layerIndex >= 0 && request.layerIndex < std::ssize(layerTable))
        made.gameObject->layer = At(layerTable, request.layerIndex);
    layer = made.gameObject->layer;
    made.gameObject->SetActive(false);
}

void EffectRecord::StartStep() {
    root->gameObject->SetActive(true);
    gameObject->SetActive(IsActive());
    if (!IsPlaying()) root->Restart(request.prewarm);
    // Makes up for calls that came before there was a `root`; they could only leave their flags.
    // It follows the restart, so that the restart doesn't undo them.
    if (playsOut) PlayOut();
    if (paused) root->Pause();
    state = State::Running;
}

void EffectRecord::RunStep(float dt) {
    // The loop moves the particles, and knows nothing of how fast the story's time runs.
    const float loopTime = Clock::Delta();
    // If the story advances 0.01 s in a loop frame of 0.02 s, the pace is 0.5. A frame of no
    // length gets 1 in place of a division by zero.
    if (root) root->pace = loopTime > 0 ? dt / loopTime : 1;
    if (!root || (playsOut && IsSystemStopped())) SetEndMode(0);
}

// What scripts do with it.

void EffectRecord::SetActive(bool on) {
    modes.Set(Mode::Active, on);
    // Before `Running` only the mode is noted, and `StartStep` applies it.
    if (state == State::Running) gameObject->SetActive(on);
}

void EffectRecord::SetPlaying(bool on) {
    modes.Set(Mode::Playing, on);
    if (root) on ? root->Play() : root->Stop();
}

void EffectRecord::SetPaused(bool on) {
    paused = on;
    if (root) on ? root->Pause() : root->Resume();
}

void EffectRecord::PauseSystems(bool pause) {
    // Leaves `paused` alone and passes over effects where it is set, so one that a script has
    // paused stays so when the game goes on.
    if (root && !paused) pause ? root->Pause() : root->Resume();
}

void EffectRecord::SetLooping(bool looping) {
    // Turning looping on only marks the effect for the layer handling and for `DetachAll`; it
    // doesn't take back an earlier order to play out.
    if (looping) {
        hidden = true;
    } else {
        playsOut = true;
        if (root) PlayOut();
    }
}

void EffectRecord::PlayOut() {
    for (const auto& system : root->FindAllBelow<ParticleSystem>(true)) system->looping = false;
    root->Stop();
}

void EffectRecord::DetachChildLink() {
    // The link is cleared before the call, so anything that comes back here from `Dismiss` finds
    // none.
    if (linkedObject) std::exchange(linkedObject, nullptr)->Dismiss(0);
}

// Place, angles and scale.

float* EffectRecord::Pose::Find(int property) {
    static constexpr std::array vectors{&Pose::position, &Pose::rotation, &Pose::scale};
    static constexpr std::array axes{&Vector3::x, &Vector3::y, &Vector3::z};
    if (property < 0 || property >= ObjectProperty::Width) return nullptr;
    // Numbers run through the vectors in threes: 5 gives 5 / 3 = 1, the rotation, and 5 % 3 = 2,
    // its z.
    return &(this->*At(vectors, property / 3).*At(axes, property % 3));
}

void EffectRecord::SetPose(const Pose& newPose) {
    pose = newPose;
    transform->SetLocalPosition(pose.position);
    transform->SetLocalAngles(pose.rotation);
    transform->SetLocalScale(pose.scale);
}

float EffectRecord::GetProperty(int property) const {
    Pose now = pose;
    if (const float* const value = now.Find(property)) return *value;
    switch (property) {
        case ObjectProperty::Width:
        case ObjectProperty::Height:
        case ObjectProperty::SizeX:
        case ObjectProperty::SizeY: return 1;
        default: return 0;
    }
}

void EffectRecord::SetProperty(int property, float value) {
    Pose next = pose;
    if (float* const number = next.Find(property)) *number = value;
    SetPose(next);
}

// Layers.

void EffectRecord::SetLayer(int newLayer) {
    layer = newLayer;
    if (!root) return;
    for (const auto& system : root->FindAllBelow<ParticleSystem>(true)) system->gameObject->layer = layer;
}

void EffectRecord::RefreshLayer() {
    // A visible effect survives one refresh on its layer: the first call only sets the mode, the
    // second moves it from `presentLayer` to `pastLayer`. On other layers it stays where it is.
    if (hidden)
        SetLayer(hiddenLayer);
    else if (modes.Get(Mode::Refreshed))
        LeaveBaseLayer();
    else
        modes.Set(Mode::Refreshed);
}

void EffectRecord::LeaveBaseLayer() {
    if (layer == presentLayer) SetLayer(pastLayer);
}

// Snapshots.

void EffectRecord::Write(ByteStreamWriter& writer) {
    writer.Value(Kind(), request, pose.position, pose.rotation, pose.scale, modes);
}

void EffectRecord::Read(ByteStreamReader& reader) {
    Pose saved;
    // Must follow the order in `Write`, less the kind and the request, which are read before the
    // effect exists.
    reader.Value(saved.position, saved.rotation, saved.scale, modes);
    SetPose(saved);
    // `StartStep` waits for this flag, so a restored effect starts as soon as its prefab is there.
    revealRequested = true;
}

}  // namespace mirelane
