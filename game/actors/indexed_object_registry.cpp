/*
 * Keeps what stands on the stage in two lists: `objects` holds actors by the number that Spawn
 * gives them, and `slots` holds what scripts address. ReplaceAt puts a new actor into a slot,
 * while the old one lives on in `objects` until a transition ends it and Step takes it away. Work
 * for scripts goes through GetSlots, which gives an empty span without a registry, so loops over
 * it need no check of their own. Both lists get their size in Awake and keep it, so numbers and
 * pointers to slots hold. Snapshots go slot by slot and make the actors anew through Spawn.
 */
#include "game/actors/indexed_object_registry.h"

#include "engine/prefab/prefab.h"
#include "game/actors/kinds/portrait_actor.h"
#include "game/animation/looks/colour_channels.h"
#include "game/core/asset_preloader.h"
#include "game/core/game_main.h"

namespace mirelane {
namespace {

const Registered<IndexedObjectRegistry> registeredIndexedObjectRegistry;

/// The list that each fifty steps of depth are drawn in. Other things of the stage lie in those between.
constexpr std::array listsByDepth{19, 18, 15, 14, 11, 10, 7, 6, 3, 2};
constexpr int depthsInList = 50;

// Depths 0 to 50 give list 19, 51 gives (51 - 1) / 50 = 1 and so list 18, and 500 gives the last
// one, 2. From 501 on, and below 0, the answer is -1.
int ListOfDepth(std::int32_t depth) {
    if (depth < 0 || depth > depthsInList * std::ssize(listsByDepth)) return -1;
    return At(listsByDepth, std::max(depth - 1, 0) / depthsInList);
}

/// For those who look through the scene.
std::string NameOfActor(DisplayKind kind, const std::string& picture) {
    constexpr std::array prefixes{"image ", "portrait ", "texture "};
    // A movie is sorted out before the lookup, as the array has no prefix for it. MovieActor adds
    // the file name when it plays.
    return kind == DisplayKind::Movie ? "movie" : At(prefixes, static_cast<int>(kind)) + picture;
}

bool IsReady(const RegistrySlot& slot) {
    // An empty slot isn't ready; whoever wants it to count as ready must ask for that first, as
    // IsActive does.
    const auto shown = slot.Shown();
    return shown && shown->IsActivated();
}

/// It was replaced, and only waits for the next transition to end it. That may be far.
bool IsLeftOver(const Ref<SceneObject>& object) {
    // The layer alone doesn't tell: an actor there that its slot still shows is in use and must
    // not be taken.
    return object->GetLayer() == hiddenLayer &&
           IndexedObjectRegistry::GetComponentAt(object->slotIndex) != object;
}

/// Its bundles are free at once: whoever clears the stage may give up the unused ones next.
void TakeAway(Ref<SceneObject>& object) {
    object->ReleaseResources();
    // The exchange sets the entry in the list to null, which frees the actor's number for Spawn.
    Destroy(std::exchange(object, nullptr)->gameObject);
}

template <class Test>
bool AnyActor(int slot, Test test) {
    // Looks at actors only; a slot that holds an effect never passes the test.
    return std::ranges::any_of(IndexedObjectRegistry::GetSlots(slot),
                               [&](const RegistrySlot& at) { return at.object && test(*at.object); });
}

}  // namespace

void RegistrySlot::Reset() {
    // Only the effect is destroyed. The actor stays in the registry's `objects` and goes on until
    // TakeAway, which is what lets a replaced one wait for its transition.
    Destroy(effect);
    *this = {};
}

void IndexedObjectRegistry::Awake() {
    // Set before the instance check, because OnDestroy calls Clear, which uses `effects` even in a
    // registry that failed the check.
    effects = RequireComponent<IStageEffects>(*this);
    if (!CheckInstance()) return;
    Story::objects = this;
    slots.resize(static_cast<std::size_t>(std::max(slotCount, 0)));
    // There are as many numbers as slots, and replaced actors hold theirs until they are taken
    // away. With all slots full, a further Spawn depends on a left-over one.
    objects.resize(slots.size());
}

void IndexedObjectRegistry::OnDestroy() {
    Clear();
    SingletonBehaviour::OnDestroy();
}

// Slots.

std::span<RegistrySlot> IndexedObjectRegistry::GetSlots(int slot) {
    return With<IndexedObjectRegistry>(std::span<RegistrySlot>(), [slot](IndexedObjectRegistry& registry) {
        const std::span all(registry.slots);
        if (slot < 0) return all;
        // A number beyond the last slot gives an empty span, not an error.
        return slot < std::ssize(all) ? all.subspan(static_cast<std::size_t>(slot), 1) : all.first(0);
    });
}

RegistrySlot* IndexedObjectRegistry::GetAt(int slot) {
    const auto found = GetSlots(slot);
    // A negative slot must be refused here: GetSlots would answer with all of them, and the front
    // one would be slot 0.
    return slot < 0 || found.empty() ? nullptr : &found.front();
}

Ref<IScriptDisplayObject> IndexedObjectRegistry::GetComponentAt(int slot) {
    const RegistrySlot* at = GetAt(slot);
    return at ? at->Shown() : nullptr;
}

Ref<SceneObject> IndexedObjectRegistry::GetActorAt(int slot) {
    const RegistrySlot* at = GetAt(slot);
    return at ? at->object : nullptr;
}

Ref<SceneObject> IndexedObjectRegistry::GetById(int id) {
    // Numbers are used again once their actor is taken away, so one that was kept for long may
    // find a different actor or null.
    return HasInstance() && id >= 0 && id < std::ssize(Instance()->objects) ? At(Instance()->objects, id)
                                                                            : nullptr;
}

void IndexedObjectRegistry::ForActors(int slot, const std::function<void(SceneObject&)>& action) {
    for (const RegistrySlot& at : GetSlots(slot))
        if (at.object) action(*at.object);
}

Ref<PortraitActor> IndexedObjectRegistry::FindActorByKey(std::int32_t key) {
    if (key < 0) return {};
    // Where several portraits have the same key, the one in the lowest slot is found.
    for (const RegistrySlot& at : GetSlots(-1))
        if (const auto actor = at.object.As<PortraitActor>(); actor && actor->definition.key == key)
            return actor;
    return {};
}

Ref<ISpeaker> IndexedObjectRegistry::FindSpeaker(std::int32_t key) {
    // An actor that surely has the key goes before one that may have it. A negative key finds
    // nobody, not even a portrait that is loading.
    if (const auto speaker = FindActorByKey(key); speaker || key < 0) return speaker;
    // A portrait has its key from its bundle: whoever is still loading may be the one.
    for (const RegistrySlot& at : GetSlots(-1))
        if (const auto coming = at.object.As<PortraitActor>(); coming && !coming->activated) return coming;
    return {};
}

// Coming and going.

bool IndexedObjectRegistry::PreloadObject(std::string_view name) {
    return HasInstance() &&
           AssetPreloader::PreloadByName(GameMain::GetIndexedString(0), name, stageResourceKind);
}

bool IndexedObjectRegistry::ReplaceAt(int slot, DisplayKind kind, const std::string& name, bool carry) {
    RegistrySlot* const at = GetAt(slot);
    if (!at) return false;
    // What the slot holds is asked to appear before its successor comes.
    Reveal(slot);
    // The new actor is made before the slot is emptied: when Spawn fails, the slot keeps what it
    // had. GetById turns the -1 of a failure into null.
    const int id = Instance()->Spawn(kind, name);
    const Ref<SceneObject> made = GetById(id);
    if (!made) return false;
    // Reset clears the slot's reference, so the old actor is remembered here for LinkTo. It is
    // null if the slot was empty or held an effect.
    const Ref<SceneObject> old = at->object;
    at->Reset();
    at->spawnId = id;
    at->object = made;
    made->slotIndex = slot;
    made->LinkTo(old, carry);
    return true;
}

int IndexedObjectRegistry::Spawn(DisplayKind kind, const std::string& name) {
    const auto prefab = static_cast<std::size_t>(kind);
    // The first free number is taken. Only when there is none does a left-over actor have to give
    // up its place.
    auto place = std::ranges::find(objects, nullptr);
    if (place == objects.end()) place = std::ranges::find_if(objects, IsLeftOver);
    // The prefab is checked before TakeAway, so that an impossible kind doesn't cost a left-over
    // actor. A negative kind becomes a huge number in the cast and is refused too.
    if (place == objects.end() || prefab >= prefabs.size() || !prefabs[prefab]) return -1;
    if (*place) TakeAway(*place);

    const auto root = GameMain::GetObjectRoot();
    GameObject& made = Instantiate(prefabs[prefab], root ? &root->GetTransform() : nullptr);
    const Ref<SceneObject> object = made.GetComponent<SceneObject>();
    // The prefabs are set from outside, so one may stand in the wrong place. The entry in
    // `objects` is still null at this point, and the number stays free.
    if (!object || object->Kind() != kind) {
        Log::Error("the prefab is no actor of kind " + std::to_string(prefab), &made);
        Destroy(&made);
        return -1;
    }
    made.name = NameOfActor(kind, name);
    object->SetResource(ResourceEntry(name));
    object->DeactivateView();
    *place = object;
    // The number is the actor's index in `objects`, which GetById relies on.
    return static_cast<int>(place - objects.begin());
}

bool IndexedObjectRegistry::IsActive(int slot) {
    if (slot >= 0) return std::ranges::any_of(GetSlots(slot), IsReady);
    // The instance must be asked for: without a registry the span is empty, and all_of would call
    // that ready.
    return HasInstance() && std::ranges::all_of(GetSlots(slot), [](const RegistrySlot& each) {
               return !each.Shown() || IsReady(each);
           });
}

void IndexedObjectRegistry::Reveal(int slot) {
    for (const RegistrySlot& at : GetSlots(slot)) {
        if (at.object) at.object->RequestReveal();
        if (at.effect) at.effect->RequestReveal();
    }
}

void IndexedObjectRegistry::Clear() {
    effects->Clear();
    // Goes through `objects` and not the slots, so that replaced actors are taken away too. The
    // slots are emptied last but keep their number.
    for (Ref<SceneObject>& object : objects)
        if (object) TakeAway(object);
    for (RegistrySlot& slot : slots) slot.Reset();
}

void IndexedObjectRegistry::RefreshAllVisibility() {
    With<IndexedObjectRegistry>([](IndexedObjectRegistry& registry) {
        // Replaced actors are in no slot any more, so they can be reached only through `objects`.
        for (const auto& object : registry.objects)
            if (object) object->RefreshVisibility();
        registry.effects->RefreshLayers();
    });
}

void IndexedObjectRegistry::DetachHiddenObjects() {
    for (const auto& object : objects) {
        if (!object) continue;
        object->MoveToBackLayer();
        // Nothing leaves the list here; Step takes an actor away once its `ended` is set.
        if (object->hidden) object->Dismiss(0);
    }
    effects->DetachAll();
}

// Each frame.

void IndexedObjectRegistry::Step(float deltaTime) {
    // Goes first, so that ended actors aren't stepped again. One that ends during this step stays
    // in the list through LateStep and goes at the next Step.
    for (Ref<SceneObject>& object : objects)
        if (object && object->ended) TakeAway(object);
    for (const auto& object : objects)
        if (object) object->Step(deltaTime);
    effects->Step(deltaTime);
    // Comes after the steps, so that an end requested in them empties the slot in the same frame.
    // The actor itself stays in `objects` until it has ended.
    for (RegistrySlot& slot : slots)
        if (slot.object && slot.object->endRequested) slot.Reset();
}

void IndexedObjectRegistry::LateStep() {
    for (const auto& object : objects)
        if (object) object->LateStep();
    effects->LateStep();
}

void IndexedObjectRegistry::SetSharedOffset(Vector3 offset) {
    // Writes the same field as SetOffset, for replaced actors too: whichever of the two is called
    // last counts.
    for (const auto& object : objects)
        if (object) object->baseOffset = offset;
}

// The look of the actors.

void IndexedObjectRegistry::SetDepth(int slot, std::int32_t depth) {
    const auto actor = GetActorAt(slot);
    if (!actor) return;
    actor->SetSortingLayer(ListOfDepth(depth));
    // The depth is kept as it was given, so GetDepth answers 600 after 600 was set, though the
    // list is -1.
    actor->depth = depth;
}

std::int32_t IndexedObjectRegistry::GetDepth(int slot) {
    const auto actor = GetActorAt(slot);
    return actor ? actor->depth : -1;
}

Color IndexedObjectRegistry::GetColour(int slot) {
    const auto actor = GetActorAt(slot);
    return actor ? actor->shade.colour : Color::White();
}

void IndexedObjectRegistry::SetColour(int slot, Color colour) {
    ForActors(slot, [&](SceneObject& object) { object.shade.colour = colour; });
}

void IndexedObjectRegistry::SetColourChannel(int slot, int channel, float value) {
    // Alpha is refused here, while AnimateColour takes it.
    if (channel < 0 || channel >= ColourChannel::alpha) return;
    ForActors(slot, [&](SceneObject& object) { ColourChannel::Of(object.shade.colour, channel) = value; });
}

void IndexedObjectRegistry::AnimateColour(int slot, int channel, float delay, float duration, int curveId,
                                          float target) {
    if (channel < 0 || channel > ColourChannel::alpha) return;
    ForActors(slot, [&](SceneObject& object) {
        // The start is read at the call, not after the delay, and for each actor by itself: with
        // reds of 1 and 0.5, each is led from its own value to the common target.
        const float now = ColourChannel::Of(object.shade.colour, channel);
        auto animation = ValueAnimation::CreateRegistered(curveId, 0, now, target, 0);
        // When no animation comes back for the curve, the actor keeps its colour and its running
        // track.
        if (animation) object.ApplyColourTrackB(channel, std::move(animation->Play(duration, delay)));
    });
}

void IndexedObjectRegistry::StopColourTrack(int slot, int channel) {
    ForActors(slot, [&](SceneObject& object) { object.shade.Clear(channel); });
}

void IndexedObjectRegistry::SetOffset(int slot, Vector3 offset) {
    ForActors(slot, [&](SceneObject& object) { object.baseOffset = offset; });
}

bool IndexedObjectRegistry::IsMotionPlaying(int slot, int type) {
    return AnyActor(slot, [type](SceneObject& object) { return object.IsMotionPlaying(type); });
}

bool IndexedObjectRegistry::IsMotionPaused(int slot, int type) {
    return AnyActor(slot, [type](SceneObject& object) { return object.IsMotionPaused(type); });
}

// Snapshots: each slot's number and what it holds, or -1 for what is not to be kept.

void IndexedObjectRegistry::WriteState(ByteStreamWriter& writer) {
    // The count includes what isn't saved, since that still writes a -1. With slots 0 and 3 filled
    // and 3 not to be kept, the stream holds 2, then 0 with its state, then -1.
    writer.WriteInt32(static_cast<std::int32_t>(
        std::ranges::count_if(slots, [](const RegistrySlot& slot) { return bool(slot.Shown()); })));
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const auto shown = slots[i].Shown();
        if (!shown) continue;
        writer.WriteInt32(shown->IsSaved() ? static_cast<std::int32_t>(i) : -1);
        if (shown->IsSaved()) shown->WriteState(writer);
    }
}

void IndexedObjectRegistry::ReadState(ByteStreamReader& reader) {
    std::int32_t count;
    // A record has at least the four bytes of its slot number; a -1 has nothing more.
    reader.ReadCount(count, sizeof(std::int32_t));
    while (count-- > 0) ReadSlot(reader);
}

/// What can't be made anew would leave its state unread, and all that follows would be read wrong: that is
/// the end of the restore.
void IndexedObjectRegistry::ReadSlot(ByteStreamReader& reader) {
    const auto index = reader.Read<std::int32_t>();
    // Nothing follows a -1, so the next record begins right here.
    if (index < 0) return;
    RegistrySlot& slot = At(slots, index);
    const auto kind = reader.Read<DisplayKind>();
    // The kind decides who reads on: an effect's record is left to the stage effects, which get
    // the slot to fill.
    if (kind == DisplayKind::Effect) return effects->ReadEffect(reader, slot);
    const auto names = reader.Read<std::vector<std::string>>();
    slot.spawnId = Spawn(kind, names.empty() ? std::string() : names.front());
    slot.object = GetById(slot.spawnId);
    if (!slot.object)
        throw StateError(ToText() + " can't make the saved actor in slot " + std::to_string(index));
    slot.object->ReadState(reader);
    // The first name went to Spawn, so the others begin at 1. They are added after the actor has
    // read its own state.
    for (std::size_t i = 1; i < names.size(); ++i) slot.object->AddResource(names[i]);
}

}  // namespace mirelane
