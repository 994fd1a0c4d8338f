/*
 * Puts actors into the slots of the stage, has them appear and leave, and reads or sets their
 * numbers. ReplaceObject names a new actor, WaitObjectActive and DeactivateObject wait until it is
 * ready, and the latter reveals it. The dry runs only load pictures ahead. Most of the work is
 * done by IndexedObjectRegistry, which holds the objects by their slot.
 */
#include "game/script/builtins/objects.h"

#include "game/actors/kinds/portrait_actor.h"
#include "game/core/system_api.h"
#include "game/script/builtins/stage_access.h"

namespace mirelane {
namespace {

// The script's numbers for what it can put into a slot. Others, such as 1, 3 or the 7 of an
// effect, give nothing, and ReplaceObject then leaves the slot alone.
std::optional<DisplayKind> KindOf(int type) {
    switch (type) {
        case 0: return DisplayKind::Portrait;
        case 2: return DisplayKind::Image;
        case 4: return DisplayKind::Texture;
        case 5: return DisplayKind::Movie;
        default: return {};
    }
}

Flow Preload(const std::string& name) {
    // An empty name has nothing to load and counts as done; otherwise the script would wait for
    // it.
    return name.empty() || IndexedObjectRegistry::PreloadObject(name) ? Flow::Next : Flow::Retry;
}

}  // namespace

void ReplaceObject::Execute(int slot, int type, const std::string& name, int inherit) {
    const auto kind = KindOf(type);
    const bool isMovie = kind == DisplayKind::Movie;
    // A movie needs no name here, as PrepareMovie gives it later. Any other kind without one is
    // passed over.
    if (kind && (isMovie || !name.empty()))
        IndexedObjectRegistry::ReplaceAt(slot, *kind, isMovie ? "" : name, inherit > 0);
}
Flow ReplaceObject::DryRun(int, int, const std::string& name, int) {
    return SystemApi::IsFastForward() ? Flow::Next : Preload(name);
}

Flow WaitObjectActive::Execute(int slot) {
    // A fast run does not wait for loading here; BeginLine still holds the next line until the
    // stage is ready.
    return SystemApi::IsFastForward() || IndexedObjectRegistry::IsActive(slot) ? Flow::Next : Flow::Retry;
}

Flow DeactivateObject::Execute(int slot) {
    // Waits in a fast run too, unlike WaitObjectActive, since only an active object is revealed.
    if (!IndexedObjectRegistry::IsActive(slot)) return Flow::Retry;
    IndexedObjectRegistry::Reveal(slot);
    return Flow::Next;
}

void SetObjectIntProperty::Execute(int slot, int way) {
    if (const auto object = IndexedObjectRegistry::GetComponentAt(slot)) object->Dismiss(way);
}

void SetObjectMaterial::Execute(int slot, const std::string& picture, int) {
    const auto actor = ActorAt(slot);
    if (!actor || picture.empty()) return;
    // The warning does not stop the call: the picture is still added below.
    if (actor->activated)
        Log::Warning(picture + " comes too late: a picture is put together before the next line",
                     actor.Get());
    actor->AddResource(picture);
}
Flow SetObjectMaterial::DryRun(int, const std::string& picture, int) { return Preload(picture); }

// The way back from KindOf, with the same numbers, and 7 for an effect on top.
int GetObjectKind::Execute(int slot) {
    const auto object = IndexedObjectRegistry::GetComponentAt(slot);
    if (!object) return -1;
    switch (object->Kind()) {
        case DisplayKind::Image: return 2;
        case DisplayKind::Portrait: return 0;
        case DisplayKind::Texture: return 4;
        case DisplayKind::Movie: return 5;
        case DisplayKind::Effect: return 7;
    }
    return -1;
}

float GetObjectProperty::Execute(int slot, int property) {
    const auto object = IndexedObjectRegistry::GetComponentAt(slot);
    return object ? object->GetProperty(property) : 0;
}
void SetObjectProperty::Execute(int slot, int property, float value) {
    if (const auto object = IndexedObjectRegistry::GetComponentAt(slot)) object->SetProperty(property, value);
}

void SetObjectSortOrder::Execute(int slot, int order) { IndexedObjectRegistry::SetDepth(slot, order); }
int GetObjectSortOrder::Execute(int slot) { return IndexedObjectRegistry::GetDepth(slot); }

// Reads from whatever stands in the slot, while SetObjectUserValue writes to actors only. An empty
// slot gives -1.
int GetObjectIntProperty::Execute(int slot, int) {
    const auto object = IndexedObjectRegistry::GetComponentAt(slot);
    return object ? object->GetUserValue() : -1;
}
void SetObjectUserValue::Execute(int slot, int, int value) {
    if (const auto actor = ActorAt(slot)) actor->userValue = value;
}
int GetObjectGraphicValue::Execute(int slot) {
    // Null for any actor that is no portrait, so those read 0, just like an empty slot.
    const auto portrait = ActorAt(slot).As<PortraitActor>();
    return portrait ? portrait->definition.value : 0;
}

}  // namespace mirelane
