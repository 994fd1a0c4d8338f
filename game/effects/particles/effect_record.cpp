#include "game/effects/particles/effect_record.h"

#include "engine/base/clock.h"
#include "engine/prefab/prefab.h"
#include "game/core/system_api.h"

namespace mirelane {
namespace {

const Registered<EffectRecord> registeredEffectRecord;
const Registered<EffectLink> registeredEffectLink;

constexpr std::array<int, 4> layers{presentLayer, 8, 9, 11};

}  // namespace

void EffectRecord::Awake() {
    motions = &gameObject->GetOrAddComponent<MotionTrackPlayer>();
    modes.Set(Mode::Active);
}

bool EffectRecord::Request(EffectSpawnRequest newRequest) {
    request = std::move(newRequest);
    resource.emplace(request.resourceName);
    return resource->IsKnown();
}

// Each frame.

void EffectRecord::Step(float dt) {
    if (endRequested) {
        ended = true;
        return;
    }
    if (state == State::Preparing) Prepare();
    if (state == State::Ready && revealRequested) Appear();
    if (state == State::Running) Run(dt);
}

void EffectRecord::Prepare() {
    if (SystemApi::IsFastForward()) {
        activated = true;
    } else if (resource->IsReady()) {
        // The story would wait for ever for one that can't be had.
        if (!Guard(this, [this] { MakeSystems(); })) return SetEndMode(0);
        activated = true;
        state = State::Ready;
    }
}

void EffectRecord::MakeSystems() {
    const auto prefab =
        resource->handle ? resource->handle->LoadAsset<GameObject>(request.prefabName) : nullptr;
    if (!prefab) throw StateError("there is no effect " + request.prefabName + " in " + request.resourceName);
    Transform& made = Instantiate(prefab, transform).GetTransform();
    root = RequireComponent<ParticleSystem>(made);
    RequireComponent<EffectLink>(made)->record = this;
    made.SetLocalPosition({});
    made.SetLocalRotation({});
    made.SetLocalScale({1, 1, 1});
    if (request.layerIndex >= 0 && request.layerIndex < std::ssize(layers))
        made.gameObject->layer = At(layers, request.layerIndex);
    made.gameObject->SetActive(false);
}

void EffectRecord::Appear() {
    root->gameObject->SetActive(true);
    gameObject->SetActive(modes.Get(Mode::Active));
    if (!modes.Get(Mode::Playing)) root->Restart(request.prewarm);
    if (playsOut) PlayOut();
    if (paused) root->Pause();
    state = State::Running;
}

void EffectRecord::Run(float dt) {
    // The loop moves the particles, and knows nothing of how fast the story's time runs.
    const float loopTime = Clock::Delta();
    if (root) root->pace = loopTime > 0 ? dt / loopTime : 1;
    if (!root || (playsOut && IsSystemStopped())) SetEndMode(0);
}

// What scripts do with it.

void EffectRecord::SetActive(bool on) {
    modes.Set(Mode::Active, on);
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
    if (root && !paused) pause ? root->Pause() : root->Resume();
}

void EffectRecord::SetLooping(bool looping) {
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
    if (linkedObject) std::exchange(linkedObject, nullptr)->Dismiss(0);
}

float EffectRecord::GetProperty(int property) const {
    switch (property) {
        case ObjectProperty::Width:
        case ObjectProperty::Height:
        case ObjectProperty::SizeX:
        case ObjectProperty::SizeY: return 1;
        default: return motions->ValueOf(property);
    }
}

// Layers.

void EffectRecord::SetLayer(int layer) {
    if (!root) return;
    for (const auto& system : root->FindAllBelow<ParticleSystem>(true)) system->gameObject->layer = layer;
}

void EffectRecord::RefreshLayer() {
    if (hidden)
        SetLayer(hiddenLayer);
    else if (modes.Get(Mode::Refreshed))
        LeaveBaseLayer();
    else
        modes.Set(Mode::Refreshed);
}

void EffectRecord::LeaveBaseLayer() {
    if (root && root->gameObject->layer == presentLayer) SetLayer(pastLayer);
}

// Snapshots.

template <class Stream>
void EffectRecord::Serialise(Stream& s) {
    Vector3 place = Position(), angles = Rotation(), scale = Scale();
    s.Value(place, angles, scale, modes);
    if constexpr (Stream::reading) {
        SetPosition(place);
        SetRotation(angles);
        SetScale(scale);
    }
}

void EffectRecord::Write(ByteStreamWriter& writer) {
    writer.Value(Kind(), request);
    Serialise(writer);
}

void EffectRecord::Read(ByteStreamReader& reader) {
    Serialise(reader);
    revealRequested = true;
}

}  // namespace mirelane
