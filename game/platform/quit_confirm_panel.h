#pragma once

#include <string>
#include <utility>

#include "engine/tasks/task.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// The window that opens when the player wants to leave: asks, saves the settings and lets the game end.
class QuitConfirmPanel final : public UiItemGroup {
public:
    /// The key of the next question.
    static void SetText(std::string key) { shownText = std::move(key); }

    void BindCanvas() override;

private:
    Task<> Ask();

    static inline std::string shownText;
};

}  // namespace mirelane
