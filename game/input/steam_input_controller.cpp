/*
 * Turns the digital actions of Steam's controllers into one pressed flag for each Action, joined
 * over all controllers. Init waits for Steam, starts the controllers and looks up the handles;
 * until then Poll does nothing. After that each update rebuilds the flags, and Shutdown clears
 * them and ends the polling. GetActionNames translates an Action into button names of the player's
 * input.
 */
#include "game/input/steam_input_controller.h"

#include "engine/app/application.h"
#include "engine/base/enum_names.h"
#include "engine/tasks/waits.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/platform/steam/steam_launch_bootstrap.h"

namespace mirelane {

static const Registered<SteamInputController> registeredSteamInputController;

std::span<const std::string_view> SteamInputController::GetActionNames(Action action) {
    // Entries follow the order of Action, so entry 6, History, stands for "Jump" and "West". The
    // three spare actions have no names and fall through to none.
    static const std::array<std::vector<std::string_view>, actionCount> names = {{
        {"Up"},
        {"Down"},
        {"Left"},
        {"Right"},
        {"South"},
        {"East"},
        {"Jump", "West"},
        {"Replay", "North"},
        {"PreviousTab"},
        {"NextTab"},
        {"ToggleBar"},
        {"Special"},
        {"Save"},
        {"Load"},
        {"QuickMenu"},
        {"LeftShoulder"},
        {"RightShoulder"},
        {"SkipMode"},
        {"Title"},
        {"Title"},
    }};
    static const std::vector<std::string_view> none{""};
    const auto index = static_cast<std::size_t>(action);
    // Both vectors are static, so the span outlives the call. A negative action becomes a huge
    // index and also gives none.
    return index < names.size() && !names[index].empty() ? names[index] : none;
}

bool SteamInputController::IsActionPressed(Action action) const {
    return IndexedObjectArray::GetAt(pressed, static_cast<int>(action));
}

Task<> SteamInputController::Init() {
    if (!SteamLaunchBootstrap::IsSteamEnabled()) co_return;
    co_await Until(&SteamLaunchBootstrap::IsSteamReady);

    StoreClient& client = *application.store;
    initialized = client.StartControllers();
    if (!initialized) co_return;
    client.WatchControllers();
    InitActions();
}

void SteamInputController::InitActions() {
    StoreClient& client = *application.store;
    for (std::size_t i = 0; i < actionSets.size(); ++i)
        actionSetHandles[i] = client.FindActionSet(actionSets[i]);
    for (std::size_t i = 0; i < actionCount; ++i)
        actionHandles[i] = client.FindDigitalAction(NameOf(static_cast<Action>(i)));
    ActivateActionSet();
}

void SteamInputController::ActivateActionSet() const {
    application.store->ActivateActionSet(StoreClient::everyController, actionSetHandles[0]);
}

void SteamInputController::Shutdown() {
    initialized = false;
    pressed = {};
}

void SteamInputController::Poll() {
    if (!initialized) return;
    // The loop below only adds presses, so without this a button once pressed would stay so.
    pressed = {};
    ActivateActionSet();
    StoreClient& client = *application.store;
    for (const StoreClient::Handle controller : client.Controllers())
        for (std::size_t i = 0; i < actionCount; ++i)
            pressed[i] |= client.ReadDigitalAction(controller, actionHandles[i]).pressed == 1;
}

}  // namespace mirelane
