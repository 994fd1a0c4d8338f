#pragma once

#include "game/actors/script_display_object.h"
#include "game/core/story/story.h"

namespace mirelane {

/// The particle effects of the stage, whose manager stands on the registry's object.
struct IStageEffects : IStoryPart {
    /// Like SceneObject::RefreshVisibility, for all.
    virtual void RefreshLayers() = 0;
    /// Like IndexedObjectRegistry::DetachHidden, for all.
    virtual void DetachAll() = 0;
    /// Makes the effect anew that `WriteState` wrote; the reader stands behind the kind.
    virtual Ref<IScriptDisplayObject> ReadEffect(ByteStreamReader& reader) = 0;
};

}  // namespace mirelane
