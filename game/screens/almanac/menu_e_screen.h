#pragma once

#include "game/screens/common/list_page.h"
#include "game/screens/common/list_screen.h"

namespace mirelane {

/// The almanac: what the lane goes by, a list for each tab.
class MenuEScreen final : public ListScreen {
public:
    /// It stays until the back button is let go.
    MenuEScreen() { exitPrompt.impatient = false; }

    void ResetEntryHeights() { RaiseOnly(entries, nullptr); }
};

class MenuEScreenInput final : public ControllerGroup<MenuEScreen> {};

using MenuEPage = FadePage;
class MenuEListPage final : public ListPage {};

}  // namespace mirelane
