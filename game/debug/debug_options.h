#pragma once

#include <cstdint>

#include "game/foundation/singleton.h"

namespace mirelane {

/// A switch and a number for whatever a developer is trying out. The system manager brings it.
class DebugOptions final : public SingletonBehaviour<DebugOptions> {
public:
    bool Switch = true;
    std::int32_t Setting = 0;

    static bool GetSwitch() { return HasInstance() && Instance()->Switch; }
    static void SetSwitch(bool on);
    static std::int32_t GetSetting() { return HasInstance() ? Instance()->Setting : 0; }
    static void SetSetting(std::int32_t setting);

    void Awake() override { CheckInstance(); }
};

}  // namespace mirelane
