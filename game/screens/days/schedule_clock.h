#pragma once

#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The clock on the bell tower. It shows the player's own time, and ticks.
class ScheduleClock final : public Component {
public:
    /// Unturned they point up.
    Ref<Transform> hourHand, minuteHand, secondHand;

    void Refresh(bool withSound);

    void Awake() override;
    void Start() override { Refresh(false); }
    void Update() override { Refresh(true); }
    static void Describe(auto& v) {
        v.Field("hourHand", &ScheduleClock::hourHand);
        v.Field("minuteHand", &ScheduleClock::minuteHand);
        v.Field("secondHand", &ScheduleClock::secondHand);
    }

private:
    int lastSecond = -1;
};

}  // namespace mirelane
