#pragma once

#include "engine/scene/component.h"
#include "game/foundation/utilities/int_array_state.h"

namespace mirelane {

/// Keeps the steps of a part of the choices' window that has no code of its own.
class ScriptWindowStepHolder final : public Component {
public:
    IntArrayState steps{4};
};

}  // namespace mirelane
