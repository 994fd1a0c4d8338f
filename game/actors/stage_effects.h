#pragma once

#include "game/actors/script_display_object.h"
#include "game/core/story/story.h"

namespace mirelane {

struct RegistrySlot;

/// The particle effects of the stage, whose manager stands on the registry's object.
struct IStageEffects : IStoryPart {
    /// Like SceneObject::RefreshVisibility, for all.
    virtual void RefreshLayers() = 0;
    /// Like IndexedObjectRegistry::DetachHidden, for all.
    virtual void DetachAll() = 0;
    /// Makes the effect anew that `WriteState` wrote, in that slot; the reader stands behind the kind.
    virtual void ReadEffect(ByteStreamReader& reader, RegistrySlot& slot) = 0;
};

}  // namespace mirelane
