#pragma once

#include "game/foundation/singleton.h"
#include "game/platform/steam/steam_platform_manager.h"

namespace mirelane {

/// Says whether the game runs with the store's client, and brings it up. Also hides a mouse cursor that
/// rests.
class SteamLaunchBootstrap final : public SingletonBehaviour<SteamLaunchBootstrap> {
public:
    bool steamEnabled = false;
    bool cursorAutoHide = false;
    float hideDelay = 3;  // seconds

    /// The game runs with the client.
    static bool IsSteamEnabled();
    /// The game runs with the client, and that is up.
    static bool IsSteamReady() { return HasInstance() && SteamPlatformManager::Initialized(); }

    void Awake() override;
    void Start() override;
    void Update() override;
    static void Describe(Description& d);

private:
    float idleTime = 0;
    Vector2 lastPointerPosition;
};

}  // namespace mirelane
