/*
 * Keeps the effects in a table of fixed length, where an effect's index is its number. `Spawn`
 * fills the first free place, and `Tick` clears out ended effects before it steps the rest.
 * Scripts come in by registry slot, which leads to the effect directly; only a negative slot goes
 * through the whole table.
 */
#include "game/effects/particles/effect_controller.h"

#include "game/actors/indexed_object_registry.h"
#include "game/core/game_main.h"

namespace mirelane {

static const Registered<EffectController> registeredEffectController;

void EffectController::Awake() {
    CheckInstance();
    // The table never grows after this. A negative capacity counts as 0, and then every `Spawn`
    // answers -1.
    effects.resize(static_cast<std::size_t>(std::max(capacity, 0)));
}

void EffectController::OnDestroy() {
    Clear();
    SingletonBehaviour::OnDestroy();
}

// Coming and going.

int EffectController::Spawn(EffectSpawnRequest request) {
    return With<EffectController>(-1, [&](EffectController& controller) {
        // With 0 and 2 in use the new effect gets 1, so numbers are used again once an effect is
        // released.
        const auto place = std::ranges::find(controller.effects, nullptr);
        if (place == controller.effects.end()) return -1;
        const auto id = static_cast<int>(place - controller.effects.begin());
        const auto root = GameMain::GetObjectRoot();
        auto& effect = GameObject::New(request.prefabName, root ? &root->GetTransform() : nullptr)
                           .AddComponent<EffectRecord>();
        // The effect enters the table only after its request is accepted, so a refused one takes
        // up no number. The request is moved here, after its prefab name has been used above.
        if (!effect.Request(id, std::move(request))) {
            Destroy(&effect);
            return -1;
        }
        *place = &effect;
        return id;
    });
}

bool EffectController::SpawnOnObject(int slot, EffectSpawnRequest request) {
    RegistrySlot* const at = IndexedObjectRegistry::GetAt(slot);
    if (!at || !HasInstance()) return false;
    IndexedObjectRegistry::Reveal(slot);
    // A failed `Spawn` gives -1, for which `GetEffect` answers null, so one check covers both.
    const auto made = GetEffect(Spawn(std::move(request)));
    if (!made) return false;
    at->spawnId = made->Id();
    at->effect = made;
    return true;
}

Ref<EffectRecord> EffectController::GetEffect(int id) {
    return With<EffectController>(Ref<EffectRecord>(), [id](const EffectController& controller) {
        return id >= 0 && id < std::ssize(controller.effects) ? At(controller.effects, id) : nullptr;
    });
}

bool EffectController::Preload(std::string_view resourceName) {
    return HasInstance() && IndexedObjectRegistry::PreloadObject(resourceName);
}

void EffectController::Clear() {
    // The place is emptied before the release, so nothing finds a half-released effect by its
    // number.
    for (auto& effect : effects)
        if (effect) std::exchange(effect, nullptr)->ReleaseObjects();
}

void EffectController::Tick(float dt) {
    // Goes before the stepping: an effect that sets `ended` in this tick keeps its number until
    // the next one.
    for (auto& effect : effects)
        if (effect && IsRemovable(*effect)) std::exchange(effect, nullptr)->ReleaseObjects();
    ForEach([dt](EffectRecord& effect) { effect.Step(dt); });
}

// For several of them.

template <class Call>
void EffectController::ForEach(Call call) {
    for (const auto& effect : effects)
        if (effect) call(*effect);
}

template <class Call>
void EffectController::ForSlot(int slot, Call call) {
    if (slot < 0) return With<EffectController>([&](EffectController& all) { all.ForEach(call); });
    const RegistrySlot* const at = IndexedObjectRegistry::GetAt(slot);
    if (const auto effect = at ? at->effect.As<EffectRecord>() : nullptr) call(*effect);
}

void EffectController::SetPaused(int slot, bool paused) {
    ForSlot(slot, [paused](EffectRecord& effect) { effect.SetPaused(paused); });
}
void EffectController::SetLooping(int slot, bool looping) {
    ForSlot(slot, [looping](EffectRecord& effect) { effect.SetLooping(looping); });
}
void EffectController::PauseAll(bool pause) {
    // Uses `PauseSystems` and not `SetPaused`, so that the pauses scripts have asked for are not
    // overwritten.
    ForSlot(-1, [pause](EffectRecord& effect) { effect.PauseSystems(pause); });
}

void EffectController::RefreshLayers() {
    ForEach([](EffectRecord& effect) { effect.RefreshLayer(); });
}
void EffectController::DetachAll() {
    ForEach([](EffectRecord& effect) {
        effect.LeaveBaseLayer();
        if (effect.hidden) effect.SetEndMode(0);
    });
}

void EffectController::ReadEffect(ByteStreamReader& reader, RegistrySlot& slot) {
    // The request must be read first, as there is no effect to read the rest until it is spawned.
    // `Write` puts the kind before it, so the caller has to have read that already.
    const auto effect = GetEffect(Spawn(reader.Read<EffectSpawnRequest>()));
    // Going on is no choice here: the pose and modes of this effect would still lie unread in the
    // stream.
    if (!effect) throw StateError(ToText() + " can't make a saved effect");
    effect->Read(reader);
    slot = {effect->Id(), nullptr, effect};
}

}  // namespace mirelane
