#pragma once

#include "game/platform/steam/steam_launch_bootstrap.h"

namespace mirelane {

/// Shows one of two objects: the one for play with the store's client, or the other.
class SteamVariantSwitch final : public Component {
public:
    Ref<GameObject> withoutSteam, withSteam;

    void SetMode(bool steam) const;
    void Start() override { SetMode(SteamLaunchBootstrap::IsSteamEnabled()); }
    static void Describe(Description& d);
};

}  // namespace mirelane
