#include "game/actors/indexed_object_registry.h"

#include "engine/prefab/prefab.h"
#include "game/actors/kinds/portrait_actor.h"
#include "game/core/asset_preloader.h"
#include "game/core/game_main.h"

namespace mirelane {
namespace {

const Registered<IndexedObjectRegistry> registered;

/// The list that each fifty steps of depth are drawn in. Other things of the stage lie in those between.
constexpr std::array listsByDepth{19, 18, 15, 14, 11, 10, 7, 6, 3, 2};
constexpr int depthsInList = 50;

int ListOfDepth(std::int32_t depth) {
    if (depth < 0 || depth > depthsInList * std::ssize(listsByDepth)) return -1;
    return At(listsByDepth, std::max(depth - 1, 0) / depthsInList);
}

bool IsReady(const RegistrySlot& slot) {
    const auto shown = slot.Shown();
    return shown && shown->IsActivated();
}

/// It was replaced, and only waits for the next transition to end it. That may be far.
bool IsLeftOver(const Ref<SceneObject>& object) {
    return object->GetLayer() == hiddenLayer &&
           IndexedObjectRegistry::GetComponentAt(object->slotIndex) != object;
}

/// Calls it with each actor that a script means.
template <class Call>
void ForObjects(int slot, Call call) {
    const int first = slot < 0 ? 0 : slot, last = slot < 0 ? IndexedObjectRegistry::GetSlotCount() - 1 : slot;
    for (int i = first; i <= last; ++i)
        if (const RegistrySlot* at = IndexedObjectRegistry::GetAt(i); at && at->object) call(*at->object);
}

template <class Test>
bool AnyObject(int slot, Test test) {
    bool any = false;
    ForObjects(slot, [&](SceneObject& object) { any = any || test(object); });
    return any;
}

}  // namespace

void RegistrySlot::Reset() {
    Destroy(effect);
    *this = {};
}

void IndexedObjectRegistry::Awake() {
    if (!CheckInstance()) return;
    Story::objects = this;
    slots.resize(static_cast<std::size_t>(std::max(slotCount, 0)));
    objects.resize(slots.size());
    effects = GetComponent<IStageEffects>();
}

void IndexedObjectRegistry::OnDestroy() {
    Clear();
    SingletonBehaviour::OnDestroy();
}

// Slots.

RegistrySlot* IndexedObjectRegistry::GetAt(int slot) {
    return With<IndexedObjectRegistry>(
        static_cast<RegistrySlot*>(nullptr), [slot](IndexedObjectRegistry& registry) {
            const bool isThere = slot >= 0 && slot < std::ssize(registry.slots);
            return isThere ? &At(registry.slots, slot) : nullptr;
        });
}

Ref<IScriptDisplayObject> IndexedObjectRegistry::GetComponentAt(int slot) {
    const RegistrySlot* at = GetAt(slot);
    return at ? at->Shown() : nullptr;
}

int IndexedObjectRegistry::GetSlotCount() {
    return With<IndexedObjectRegistry>(
        0, [](const IndexedObjectRegistry& registry) { return static_cast<int>(registry.slots.size()); });
}

Ref<PortraitActor> IndexedObjectRegistry::FindActorByKey(std::int32_t key) {
    Ref<PortraitActor> found;
    ForObjects(-1, [&](SceneObject& object) {
        auto* const actor = dynamic_cast<PortraitActor*>(&object);
        if (!found && actor && key >= 0 && actor->definition.key == key) found = actor;
    });
    return found;
}

Ref<ISpeaker> IndexedObjectRegistry::FindSpeaker(std::int32_t key) { return FindActorByKey(key); }

// Coming and going.

bool IndexedObjectRegistry::PreloadObject(std::string_view name) {
    return HasInstance() &&
           AssetPreloader::PreloadByName(GameMain::GetIndexedString(0), name, stageResourceKind);
}

bool IndexedObjectRegistry::ReplaceAt(int slot, DisplayKind kind, const std::string& name, bool carry) {
    RegistrySlot* const at = GetAt(slot);
    if (!at) return false;
    Reveal(slot);
    const Ref<SceneObject> made = Instance()->Spawn(kind, name);
    if (!made) return false;
    const Ref<SceneObject> old = at->object;
    at->Reset();
    at->object = made;
    made->slotIndex = slot;
    made->LinkTo(old, carry);
    return true;
}

Ref<SceneObject> IndexedObjectRegistry::Spawn(DisplayKind kind, const std::string& name) {
    const auto prefab = static_cast<std::size_t>(kind);
    auto place = std::ranges::find(objects, nullptr);
    if (place == objects.end()) place = std::ranges::find_if(objects, IsLeftOver);
    if (place == objects.end() || prefab >= prefabs.size() || !prefabs[prefab]) return {};
    if (*place) Destroy(std::exchange(*place, nullptr)->gameObject);

    const auto root = GameMain::GetObjectRoot();
    GameObject& made = Instantiate(prefabs[prefab], root ? &root->GetTransform() : nullptr);
    const Ref<SceneObject> object = made.GetComponent<SceneObject>();
    if (!object || object->Kind() != kind) {
        Log::Error("the prefab is no actor of kind " + std::to_string(prefab), &made);
        Destroy(&made);
        return {};
    }
    if (!name.empty()) made.name = name;
    object->SetResource(ResourceEntry(name));
    object->DeactivateView();
    object->spawnId = static_cast<std::int32_t>(place - objects.begin());
    *place = object;
    return object;
}

bool IndexedObjectRegistry::IsActive(int slot) {
    if (slot >= 0) {
        const RegistrySlot* at = GetAt(slot);
        return at && IsReady(*at);
    }
    return With<IndexedObjectRegistry>(false, [](const IndexedObjectRegistry& registry) {
        return std::ranges::all_of(registry.slots,
                                   [](const RegistrySlot& each) { return !each.Shown() || IsReady(each); });
    });
}

void IndexedObjectRegistry::Reveal(int slot) {
    const int first = slot < 0 ? 0 : slot, last = slot < 0 ? GetSlotCount() - 1 : slot;
    for (int i = first; i <= last; ++i)
        if (const RegistrySlot* at = GetAt(i)) {
            if (at->object) at->object->RequestReveal();
            if (at->effect) at->effect->RequestReveal();
        }
}

void IndexedObjectRegistry::Clear() {
    if (effects) effects->Clear();
    for (Ref<SceneObject>& object : objects)
        if (object) Destroy(std::exchange(object, nullptr)->gameObject);
    for (RegistrySlot& slot : slots) slot.Reset();
}

void IndexedObjectRegistry::RefreshAllVisibility() {
    With<IndexedObjectRegistry>([](IndexedObjectRegistry& registry) {
        for (const auto& object : registry.objects)
            if (object) object->RefreshVisibility();
        if (registry.effects) registry.effects->RefreshLayers();
    });
}

void IndexedObjectRegistry::DetachHidden() {
    With<IndexedObjectRegistry>([](IndexedObjectRegistry& registry) {
        for (const auto& object : registry.objects) {
            if (!object) continue;
            object->MoveToPastLayer();
            if (object->hidden) object->Dismiss(0);
        }
        if (registry.effects) registry.effects->DetachAll();
    });
}

// Each frame.

void IndexedObjectRegistry::Step(float deltaTime) {
    for (Ref<SceneObject>& object : objects)
        if (object && object->ended) Destroy(std::exchange(object, nullptr)->gameObject);
    for (const auto& object : objects)
        if (object) object->Step(deltaTime);
    if (effects) effects->Step(deltaTime);
    for (RegistrySlot& slot : slots)
        if (slot.object && slot.object->endRequested) slot.Reset();
}

void IndexedObjectRegistry::LateStep() {
    for (const auto& object : objects)
        if (object) object->LateStep();
    if (effects) effects->LateStep();
}

void IndexedObjectRegistry::SetSharedOffset(Vector3 offset) {
    for (const auto& object : objects)
        if (object) object->baseOffset = offset;
}

// The look of the actors.

void IndexedObjectRegistry::SetDepth(int slot, std::int32_t depth) {
    const RegistrySlot* at = GetAt(slot);
    if (!at || !at->object) return;
    at->object->SetSortingLayer(ListOfDepth(depth));
    at->object->depth = depth;
}

std::int32_t IndexedObjectRegistry::GetDepth(int slot) {
    const RegistrySlot* at = GetAt(slot);
    return at && at->object ? at->object->depth : -1;
}

Color IndexedObjectRegistry::GetColour(int slot) {
    const RegistrySlot* at = GetAt(slot);
    return at && at->object ? at->object->shade.colour : Color::White();
}

void IndexedObjectRegistry::SetColour(int slot, Color colour) {
    ForObjects(slot, [&](SceneObject& object) { object.shade.colour = colour; });
}

void IndexedObjectRegistry::SetColourChannel(int slot, int channel, float value) {
    ForObjects(slot, [&](SceneObject& object) {
        Color& colour = object.shade.colour;
        const std::array channels{&colour.r, &colour.g, &colour.b};
        if (channel >= 0 && channel < std::ssize(channels)) *At(channels, channel) = value;
    });
}

void IndexedObjectRegistry::AnimateColour(int slot, int channel, float delay, float duration, int curveId,
                                          float target) {
    ForObjects(slot, [&](SceneObject& object) {
        const Color now = object.node->GetEffectiveColour();
        const std::array channels{now.r, now.g, now.b, now.a};
        if (channel < 0 || channel >= std::ssize(channels)) return;
        auto animation = ValueAnimation::CreateRegistered(curveId, 0, At(channels, channel), target, 0);
        if (animation) object.shade.Apply(channel, std::move(animation->Play(duration, delay)));
    });
}

void IndexedObjectRegistry::StopColourTrack(int slot, int channel) {
    ForObjects(slot, [&](SceneObject& object) { object.shade.Clear(channel); });
}

void IndexedObjectRegistry::SetOffset(int slot, Vector3 offset) {
    ForObjects(slot, [&](SceneObject& object) { object.baseOffset = offset; });
}

bool IndexedObjectRegistry::IsMotionPlaying(int slot, int type) {
    return AnyObject(slot, [type](SceneObject& object) { return object.IsMotionPlaying(type); });
}

bool IndexedObjectRegistry::IsMotionPaused(int slot, int type) {
    return AnyObject(slot, [type](SceneObject& object) { return object.IsMotionPaused(type); });
}

// Snapshots: each slot's number and what it holds, or -1 for what is not to be kept.

void IndexedObjectRegistry::WriteState(ByteStreamWriter& writer) {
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
    reader.ReadCount(count, sizeof(std::int32_t));
    while (count-- > 0) ReadSlot(reader);
}

/// What can't be made anew would leave its state unread, and all that follows would be read wrong: that is
/// the end of the restore.
void IndexedObjectRegistry::ReadSlot(ByteStreamReader& reader) {
    const auto index = reader.Read<std::int32_t>();
    if (index < 0) return;
    RegistrySlot& slot = At(slots, index);
    const auto kind = reader.Read<DisplayKind>();
    if (kind == DisplayKind::Effect) {
        slot.effect = Require(effects, *this, "effects")->ReadEffect(reader, index);
        return;
    }
    const auto names = reader.Read<std::vector<std::string>>();
    slot.object = Spawn(kind, names.empty() ? std::string() : names.front());
    if (!slot.object)
        throw StateError(ToText() + " can't make the saved actor in slot " + std::to_string(index));
    slot.object->ReadState(reader);
    for (std::size_t i = 1; i < names.size(); ++i) slot.object->AddResource(names[i]);
}

}  // namespace mirelane
