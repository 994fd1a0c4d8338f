/*
 * Owns the running of the store's client: Initialize starts it, Update runs its callbacks and
 * OnDestroy stops it. The current manager and the mark of an earlier start are kept for the
 * process, outside the component, so they can be asked for without an object at hand.
 */
#include "game/platform/steam/steam_platform_manager.h"

#include <exception>
#include <string>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<SteamPlatformManager> registeredSteamPlatformManager;

bool startedOnce = false;  // in this process
Ref<SteamPlatformManager> instance;

}  // namespace

Ref<SteamPlatformManager> SteamPlatformManager::GetInstance() { return instance; }

bool SteamPlatformManager::Initialized() { return instance && instance->initialized; }

bool SteamPlatformManager::WasInitialized() { return startedOnce; }
void SteamPlatformManager::SetWasInitialized(bool was) { startedOnce = was; }

// Only forgets the flag and the reference; a client that runs is not stopped by this.
void SteamPlatformManager::ResetStatics() {
    startedOnce = false;
    instance = {};
}

bool SteamPlatformManager::Initialize() {
    if (startedOnce) throw StateError("the store's client was started before");
    // Set before the start is tried, so GetInstance gives this manager even after a failure, while
    // Initialized still answers false.
    instance = this;
    try {
        application.store->Start();
    } catch (const std::exception& error) {
        Log::Error(std::string("the store's client doesn't start: ") + error.what(), this);
        SystemManager::SetQuitAllowed(true);  // nobody can be asked yet
        application.Quit();
        return false;
    }
    // The hook is set only after Start has come back without an exception, and before the flags
    // say that the client runs.
    application.store->SetWarningHook(OnWarning);
    initialized = startedOnce = true;
    return true;
}

void SteamPlatformManager::OnWarning(std::string_view warning) { Log::Warning(warning); }

void SteamPlatformManager::Update() {
    // Both are needed: the client must be up, and a bootstrap with the setting turned on must
    // still exist.
    if (initialized && SteamLaunchBootstrap::IsSteamEnabled()) application.store->RunCallbacks();
}

void SteamPlatformManager::OnDestroy() {
    if (instance != Ref(this)) return;
    instance = {};
    if (std::exchange(initialized, false)) application.store->Stop();
}

}  // namespace mirelane
