#pragma once

#include "game/foundation/singleton.h"

namespace mirelane {

/// Starts the store's client once, lets it speak every frame, and stops it with the game.
class SteamPlatformManager final : public Component {
public:
    static Ref<SteamPlatformManager> GetInstance();
    /// The client runs.
    static bool Initialized();
    /// The client was started before, in this process.
    static bool WasInitialized();
    static void SetWasInitialized(bool was);
    /// As if the process had just begun.
    static void ResetStatics();

    /// Without the client the game must not run: a failure is logged, and the game ends. A second start in
    /// one process raises an error.
    bool Initialize();

    void Update() override;
    void OnDestroy() override;

private:
    bool initialized = false;
};

/// Says whether the game runs with the store's client, and brings it up. Also hides a mouse cursor that
/// rests.
class SteamLaunchBootstrap final : public SingletonBehaviour<SteamLaunchBootstrap> {
public:
    bool steamEnabled = false;
    bool cursorAutoHide = false;
    float hideDelay = 3;  // seconds

    /// The game runs with the client.
    static bool IsSteamEnabled();
    /// And the client is up.
    static bool IsSteamReady() { return HasInstance() && SteamPlatformManager::Initialized(); }

    void Awake() override;
    void Start() override;
    void Update() override;
    static void Describe(Description& d);

private:
    float idleTime = 0;
    Vector2 lastPointerPosition;
};

/// Shows one of two objects: the one for play with the store's client, or the other.
class SteamVariantSwitch final : public Component {
public:
    Ref<GameObject> withoutSteam, withSteam;

    void SetMode(bool steam) const;
    void Start() override { SetMode(SteamLaunchBootstrap::IsSteamEnabled()); }
    static void Describe(Description& d);
};

}  // namespace mirelane
