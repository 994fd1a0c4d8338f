/*
 * Starts the store's client from Awake when the setting asks for it, and hides the mouse cursor
 * once it has rested for hideDelay seconds. The cursor part works from frame to frame: it compares
 * the pointer with its last position and adds up the idle time.
 */
#include "game/platform/steam/steam_launch_bootstrap.h"

#include "engine/app/application.h"
#include "engine/input/input.h"
#include "game/foundation/game_time.h"

namespace mirelane {

static const Registered<SteamLaunchBootstrap> registeredSteamLaunchBootstrap;

bool SteamLaunchBootstrap::IsSteamEnabled() { return HasInstance() && Instance()->steamEnabled; }

void SteamLaunchBootstrap::Describe(Description& d) {
    d.Field("steamEnabled", &SteamLaunchBootstrap::steamEnabled);
    d.Field("cursorAutoHide", &SteamLaunchBootstrap::cursorAutoHide);
    d.Field("hideDelay", &SteamLaunchBootstrap::hideDelay);
}

void SteamLaunchBootstrap::Awake() {
    CheckInstance();
    // The manager lives on the same object as this component, and is started here without waiting
    // for its own first frame.
    if (steamEnabled) gameObject->AddComponent<SteamPlatformManager>().Initialize();
}

void SteamLaunchBootstrap::Start() {
    if (const auto& mouse = Input::Now().mouse) lastPointerPosition = mouse->position;
}

void SteamLaunchBootstrap::Update() {
    const auto& mouse = Input::Now().mouse;
    // Without a mouse, or with the hiding turned off, neither the cursor nor the idle time is
    // touched.
    if (!cursorAutoHide || !mouse) return;
    if (Same(mouse->position, lastPointerPosition)) {
        idleTime += GameTime::DeltaTime();
    } else {
        // Any movement starts the count anew: after 2.9 resting seconds of 3, one moved frame
        // brings it back to 0.
        idleTime = 0;
        application.window.cursorVisible = true;
    }
    lastPointerPosition = mouse->position;
    if (idleTime >= hideDelay) {
        idleTime = hideDelay;
        application.window.cursorVisible = false;
    }
}

}  // namespace mirelane
