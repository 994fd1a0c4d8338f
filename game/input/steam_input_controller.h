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
    // The client's configuration of the game lists the same names. The game plays in the first set.
    static constexpr std::array<std::string_view, 2> actionSets{"Story", "Menus"};
    // clang-format off
    enum class Action {
        Up, Down, Left, Right, Confirm, Cancel, History, Backlog, PreviousTab, NextTab, ToggleBar, Special, Save,
        Load, QuickMenu, Auto, Skip, SkipMode, Title, Leave, SpareA, SpareB, SpareC, Count
    };
    // clang-format on

    /// The players' actions that it stands for; a single empty name if there are none.
    static std::span<const std::string_view> GetActionNames(Action action);

    /// On any controller; false for a number that is no action.
    bool IsActionPressed(Action action) const;

    /// The controllers aren't asked any more, and nothing stays pressed.
    void Shutdown();

    void Start() override { Init(); }
    void Update() override { Poll(); }

private:
    static constexpr auto actionCount = static_cast<std::size_t>(Action::Count);

    Task<> Init();
    void InitActions();
    void ActivateActionSet() const;
    void Poll();

    bool initialized = false;
    std::array<StoreClient::Handle, actionSets.size()> actionSetHandles{};
    std::array<StoreClient::Handle, actionCount> actionHandles{};
    std::array<bool, actionCount> pressed{};
};

}  // namespace mirelane
