#pragma once

#include <span>

#include "engine/app/store_client.h"
#include "engine/scene/component.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The controllers that the store's client looks after. It makes actions of their buttons, the way the player
/// chose there, and the players' input takes them in.
class SteamInputController final : public Component {
public:
    // The client's configuration of the game lists the same names.
    static constexpr std::string_view actionSet = "Story";
    // clang-format off
    enum class Action {
        Up, Down, Left, Right, Confirm, Cancel, History, Backlog, PreviousTab, NextTab, ToggleBar, Special, Save,
        Load, QuickMenu, Auto, Skip, SkipMode, Title, Leave, SpareA, SpareB, SpareC, Count
    };
    // clang-format on

    /// The players' actions that it stands for.
    static std::span<const std::string_view> GetActionNames(Action action);

    /// On any controller.
    bool IsActionPressed(Action action) const { return pressed[static_cast<std::size_t>(action)]; }

    void Start() override { Init(); }
    void Update() override;

private:
    static constexpr auto actionCount = static_cast<std::size_t>(Action::Count);

    Task<> Init();

    bool initialized = false;
    StoreClient::Handle actionSetHandle = 0;
    std::array<StoreClient::Handle, actionCount> actionHandles{};
    std::array<bool, actionCount> pressed{};
};

}  // namespace mirelane
