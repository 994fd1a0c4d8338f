#pragma once

#include "engine/tasks/task.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// The window that opens when the player wants to leave: asks, saves the settings and lets the game end.
class QuitConfirmPanel final : public UiItemGroup {
public:
    void BindCanvas() override;

private:
    Task<> Ask();
};

}  // namespace mirelane
