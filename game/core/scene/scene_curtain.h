#pragma once

#include "engine/scene/ref.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Closes over a scene that ends, and opens again on whatever comes next.
struct ISceneCurtain {
    virtual ~ISceneCurtain() = default;
    virtual bool IsClosed() const = 0;

    /// There may be none.
    static inline Ref<ISceneCurtain> present;
};

}  // namespace mirelane
