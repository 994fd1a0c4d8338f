#pragma once

#include "game/actors/stage_effects.h"
#include "game/effects/particles/effect_record.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Owns the particle effects on the stage. It stands on the registry's object, which has it run with the
/// actors. Scripts know the effects by the registry's slots.
///
/// Without a controller, questions answer the plain default and nothing else happens.
class EffectController final : public SingletonBehaviour<EffectController>, public IStageEffects {
public:
    int capacity = 32;

    /// The new effect's number, the lowest free one; -1 when all are in use or the archive has no such
    /// bundle.
    static int Spawn(EffectSpawnRequest request);
    /// Puts a new effect into the slot. The one that was there runs on, out of the reach of slots and
    /// snapshots.
    static bool SpawnOnObject(int slot, EffectSpawnRequest request);
    static Ref<EffectRecord> GetEffect(int id);
    /// Has the bundle loaded ahead of use; false: try again later.
    static bool Preload(std::string_view resourceName);
    static void DestroyAll() { With<EffectController>(&EffectController::Clear); }

    // These reach the effect in a slot; below 0 all effects, also those that no slot holds any more.
    static void SetPaused(int slot, bool paused);
    static void SetLooping(int slot, bool looping);

    /// Has all effects rest while the whole game stands still.
    static void PauseAll(bool pause);

    // What the registry asks of it.

    void Tick(float dt);
    void Step(float dt) override { Tick(dt); }
    void Clear() override;
    void RefreshLayers() override;
    void DetachAll() override;
    void ReadEffect(ByteStreamReader& reader, RegistrySlot& slot) override;

    void Awake() override;
    void OnDestroy() override;
    static void Describe(auto& v) { v.Field("capacity", &EffectController::capacity); }

private:
    static bool IsRemovable(const EffectRecord& effect) { return effect.ended; }
    template <class Call>
    void ForEach(Call call);
    template <class Call>
    static void ForSlot(int slot, Call call);

    std::vector<Ref<EffectRecord>> effects;  // by their number; null where it is free
};

}  // namespace mirelane
