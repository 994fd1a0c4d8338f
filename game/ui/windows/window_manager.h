#pragma once

#include <map>

#include "game/ui/ui_item_group.h"
#include "game/ui/windows/window_id.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

/// A window of those that the whole game shares.
class UiWindow : public UiItemGroup {
public:
    int windowId = 0;
};

/// Opens the game's fixed windows by number, each of them once. The static entries do nothing, or answer
/// null, without a manager.
class WindowManager final : public SingletonBehaviour<WindowManager> {
public:
    /// The windows by their `WindowId`. One that names no prefab never opens.
    std::vector<UiPageOptions> windows;

    /// Null when it is open already, which it is as soon as its page is, and while any of them is on its way.
    static Ref<UiPage> Open(int id, WindowRegistry::Callback closed = {});
    static Ref<UiPage> OpenByIndex(int id, WindowRegistry::Callback closed = {}) {
        return Open(id, std::move(closed));
    }
    static void Close(int id);
    static bool IsOpen(int id) { return static_cast<bool>(Find(id)); }
    static Ref<UiWindow> Find(int id);
    /// Forgets those that have finished or gone, and answers how many. They count as closed even before.
    int PruneClosed();

    void Awake() override { CheckInstance(); }

    static void Describe(auto& v) { v.Field("windows", &WindowManager::windows); }

private:
    /// Records the window as soon as its page is open.
    Task<> OpenAsync(Ref<UiPage> page, int id);

    Ref<UiPage> comingPage;
    std::map<int, Ref<UiWindow>> openWindows;
};

}  // namespace mirelane
