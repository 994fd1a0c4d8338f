#pragma once

#include "engine/scene/ref.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The controller of a `UiScreenI`, as the start menu knows it. Each hands the carried value on to the next,
/// so that the last one finds the way back.
struct IMenuScene {
    virtual ~IMenuScene() = default;
    virtual void SetCarriedValue(const Ref<Object>& value) = 0;
    virtual Ref<Object> GetCarriedValue() const = 0;
};

}  // namespace mirelane
