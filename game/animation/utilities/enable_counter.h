#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Tells when its object is switched on and off, and how many of its kind are on.
class EnableCounter final : public Component {
public:
    bool counted = false;  // it takes part in the count
    std::function<void()> onEnabled, onDisabled;

    static inline std::int32_t activeCount = 0;
    static bool AnyActive() { return activeCount > 0; }

    void OnEnable() override { Mark(true); }
    void OnDisable() override { Mark(false); }
    static void Describe(auto& v) { v.Field("counted", &EnableCounter::counted); }

private:
    void Mark(bool on);

    bool marked = false;
};

}  // namespace mirelane
