/*
 * Brings up the store's client, hides a resting cursor and switches objects by whether the client
 * is in use. SteamLaunchBootstrap adds a SteamPlatformManager to its own object in Awake and
 * starts it at once. The manager then runs the client's callbacks every frame and stops the client
 * when it is destroyed. One flag and one reference, shared by the whole process, keep the client
 * from being started twice.
 */
#include "game/platform/steam.h"

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "game/foundation/game_time.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<SteamPlatformManager> registeredSteamPlatformManager;
const Registered<SteamLaunchBootstrap> registeredSteamLaunchBootstrap;
const Registered<SteamVariantSwitch> registeredSteamVariantSwitch;

// Stays true after the client has stopped, so a new manager can't start it again until
// ResetStatics or SetWasInitialized lowers the flag.
bool startedOnce = false;  // in this process
Ref<SteamPlatformManager> instance;

}  // namespace

Ref<SteamPlatformManager> SteamPlatformManager::GetInstance() { return instance; }

bool SteamPlatformManager::Initialized() { return instance && instance->initialized; }

bool SteamPlatformManager::WasInitialized() { return startedOnce; }
void SteamPlatformManager::SetWasInitialized(bool was) { startedOnce = was; }

void SteamPlatformManager::ResetStatics() {
    startedOnce = false;
    instance = {};
}

bool SteamPlatformManager::Initialize() {
    if (startedOnce) throw StateError("the store's client was started before");
    instance = this;
    try {
        // The hook is set before Start and inside the same try, so a failure of either ends the
        // game in the same way.
        application.store->SetWarningHook([](std::string_view warning) { Log::Warning(warning); });
        application.store->Start();
    } catch (const std::exception& error) {
        Log::Error(std::string("the store's client doesn't start: ") + error.what(), this);
        // Must come before Quit, or SystemManager could hold the quit back to ask or to save.
        SystemManager::SetQuitAllowed(true);  // nobody can be asked yet
        application.Quit();
        return false;
    }
    initialized = startedOnce = true;
    return true;
}

void SteamPlatformManager::Update() {
    if (initialized && SteamLaunchBootstrap::IsSteamEnabled()) application.store->RunCallbacks();
}

void SteamPlatformManager::OnDestroy() {
    // A manager that isn't the current one must leave the client alone.
    if (instance != Ref(this)) return;
    instance = {};
    // The exchange lowers the flag as it reads it, so Stop runs at most once, and not at all after
    // a failed start.
    if (std::exchange(initialized, false)) application.store->Stop();
}

bool SteamLaunchBootstrap::IsSteamEnabled() { return HasInstance() && Instance()->steamEnabled; }

void SteamLaunchBootstrap::Describe(Description& d) {
    d.Field("steamEnabled", &SteamLaunchBootstrap::steamEnabled);
    d.Field("cursorAutoHide", &SteamLaunchBootstrap::cursorAutoHide);
    d.Field("hideDelay", &SteamLaunchBootstrap::hideDelay);
}

void SteamLaunchBootstrap::Awake() {
    CheckInstance();
    // The result can be ignored, as Initialize itself asks the application to quit when it fails.
    if (steamEnabled) gameObject->AddComponent<SteamPlatformManager>().Initialize();
}

void SteamLaunchBootstrap::Start() {
    // Takes the present position as the base, so that a mouse lying still isn't taken for a moved
    // one in the first Update.
    if (const auto& mouse = Input::Now().mouse) lastPointerPosition = mouse->position;
}

void SteamLaunchBootstrap::Update() {
    const auto& mouse = Input::Now().mouse;
    if (!cursorAutoHide || !mouse) return;
    if (Same(mouse->position, lastPointerPosition)) {
        idleTime += GameTime::DeltaTime();
    } else {
        idleTime = 0;
        application.window.cursorVisible = true;
    }
    lastPointerPosition = mouse->position;
    if (idleTime >= hideDelay) {
        // Holding the time at the limit keeps it from growing while the mouse rests. With a delay
        // of 3 and frames of 0.5 seconds, the sixth resting frame reaches 3 and hides the cursor;
        // each later one is cut back from 3.5 to 3.
        idleTime = hideDelay;
        application.window.cursorVisible = false;
    }
}

void SteamVariantSwitch::SetMode(bool steam) const {
    // Either object may be left unset; the other is still switched.
    if (withoutSteam) withoutSteam->SetActive(!steam);
    if (withSteam) withSteam->SetActive(steam);
}

void SteamVariantSwitch::Describe(Description& d) {
    d.Field("withoutSteam", &SteamVariantSwitch::withoutSteam);
    d.Field("withSteam", &SteamVariantSwitch::withSteam);
}

}  // namespace mirelane
