#pragma once

#include "game/ui/ui_item_group.h"

namespace mirelane {

/// Plays one scene over and over, each time from fresh variables: opens the system screen as soon as the
/// game has started up, and again whenever it closes.
class UiLauncherGroup final : public UiItemGroup {
public:
    std::string startName;

    void Initialise() override;
    void BindCanvas() override;
    void NotifyAllItems() override;
    static void Describe(Description& d);

private:
    static void OnScreenClosed(GameObject& window);

    static inline bool pendingOpen = false;  // of several launchers the first to see it opens the screen
};

}  // namespace mirelane
