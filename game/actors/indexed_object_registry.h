#pragma once

#include "game/actors/scene_object.h"
#include "game/actors/stage_effects.h"
#include "game/audio/speaker.h"

namespace mirelane {

class PortraitActor;

/// What scripts find under one number: an actor, or else an effect.
struct RegistrySlot {
    int spawnId = -1;  // of the actor or the effect that came last
    Ref<SceneObject> object;
    Ref<IScriptDisplayObject> effect;

    Ref<IScriptDisplayObject> Shown() const { return object ? Ref<IScriptDisplayObject>(object) : effect; }
    /// Empties the slot. An effect that it held ends.
    void Reset();
};

/// Owns all that stands on the stage. Scripts know actors by their slots; a new one in a slot takes over from
/// the old one when the next line appears.
///
/// Without a registry and for a slot that isn't there or is empty, questions answer the plain default and
/// nothing else happens. Where it says "each", a negative slot stands for all of them.
class IndexedObjectRegistry final : public SingletonBehaviour<IndexedObjectRegistry>,
                                    public IStoryObjects,
                                    public ISpeakers {
public:
    /// The prefabs of the actors, by their DisplayKind. Each has a SceneObject of that kind on its root.
    std::vector<Ref<GameObject>> prefabs;
    int slotCount = 32;

    // Slots.

    /// Null for a slot that isn't there.
    static RegistrySlot* GetAt(int slot);
    static Ref<IScriptDisplayObject> GetComponentAt(int slot);
    static Ref<SceneObject> GetActorAt(int slot);
    /// Finds an actor by the number that it was made under, even if no slot holds it any more.
    static Ref<SceneObject> GetById(int id);
    /// The slot of that number, or all slots for a negative one.
    static std::span<RegistrySlot> GetSlots(int slot);
    static void ForActors(int slot, const std::function<void(SceneObject&)>& action);  // each
    static int GetSlotCount() { return static_cast<int>(GetSlots(-1).size()); }
    /// The actor who speaks with the voices of that key.
    static Ref<PortraitActor> FindActorByKey(std::int32_t key);

    // Coming and going.

    /// Has the bundle of that name loaded ahead of use; false: try again later.
    static bool PreloadObject(std::string_view name);
    /// Puts a new actor into the slot, with the picture of that name. With `carry` it begins where and as the
    /// old one is. False when there is no room for it or no such kind.
    static bool ReplaceAt(int slot, DisplayKind kind, const std::string& name, bool carry);
    /// Whether the actor could appear now. Where all slots are asked, an empty one counts as ready.
    static bool IsActive(int slot);
    /// Has an actor appear as soon as it can; each.
    static void Reveal(int slot);
    static void ClearAll() { With<IndexedObjectRegistry>(&IndexedObjectRegistry::Clear); }

    // These follow a transition: the first hides the actors that were replaced, the second ends them.
    static void RefreshAllVisibility();
    static void DetachHidden() { With<IndexedObjectRegistry>(&IndexedObjectRegistry::DetachHiddenObjects); }

    // Order. The depth, from 0 in front to 500, chooses the list that an actor is drawn in; any other depth
    // takes it out of the order.
    static void SetDepth(int slot, std::int32_t depth);
    static std::int32_t GetDepth(int slot);

    // The shade that an actor's picture is multiplied by; each. It is white for an actor that isn't there.
    static Color GetColour(int slot);
    static void SetColour(int slot, Color colour);
    /// Channels 0 to 2 are red, green and blue.
    static void SetColourChannel(int slot, int channel, float value);
    /// Leads a channel from its present value to the target; channel 3 is the alpha.
    static void AnimateColour(int slot, int channel, float delay, float duration, int curveId, float target);
    static void StopColourTrack(int slot, int channel);

    static void SetOffset(int slot, Vector3 offset);  // each
    static bool IsMotionPlaying(int slot, int type);  // any
    static bool IsMotionPaused(int slot, int type);   // any

    // What the story asks of it.

    void Step(float deltaTime) override;
    void LateStep() override;
    void Clear() override;
    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;
    bool AreReady() override { return IsActive(-1); }
    void RevealAll() override { Reveal(-1); }
    void SetSharedOffset(Vector3 offset) override;
    Ref<ISpeaker> FindSpeaker(std::int32_t key) override;

    void Awake() override;
    void OnDestroy() override;
    static void Describe(auto& v) {
        v.Field("prefabs", &IndexedObjectRegistry::prefabs);
        v.Field("slotCount", &IndexedObjectRegistry::slotCount);
    }

private:
    /// The new actor's number, or -1.
    int Spawn(DisplayKind kind, const std::string& name);
    void DetachHiddenObjects();
    void ReadSlot(ByteStreamReader& reader);

    std::vector<RegistrySlot> slots;
    std::vector<Ref<SceneObject>> objects;  // by their number; null where it is free
    Ref<IStageEffects> effects;
};

}  // namespace mirelane
