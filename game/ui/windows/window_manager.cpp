/*
 * Opens windows by number through WindowRegistry and remembers them by id. Open hands the new page
 * to OpenAsync, which waits for the content and then files it in openWindows. Until then
 * comingPage stands for it. Find and PruneClosed judge an entry by the window's own IsOpen, so a
 * stale entry does no harm before it is pruned.
 */
#include "game/ui/windows/window_manager.h"

#include "game/ui/open_page.h"

namespace mirelane {

static const Registered<WindowManager> registeredWindowManager;
static const Registered<UiWindow> registeredUiWindow;

Ref<UiPage> WindowManager::Open(int id, WindowRegistry::Callback closed) {
    return With<WindowManager>(Ref<UiPage>(), [&](WindowManager& manager) {
        const UiPageOptions& options = At(manager.windows, id);
        manager.PruneClosed();
        const bool isThere = options.prefab || !options.prefabName.empty();
        // comingPage turns down every id, not just its own: a window on its way is not in
        // openWindows yet, so IsOpen can't see it.
        if (!isThere || IsOpen(id) || manager.comingPage) return Ref<UiPage>();
        constexpr int sortOrder = 6;
        const auto page = WindowRegistry::OpenWindow(options, sortOrder, {}, std::move(closed));
        if (!page) throw StateError(manager.ToText() + " opens a window, but there is no window registry");
        manager.OpenAsync(page, id);
        return page;
    });
}

Task<> WindowManager::OpenAsync(Ref<UiPage> page, int id) {
    comingPage = page;
    const auto content = co_await OpenedContent<UiItemGroup>(page);
    // Cleared before the checks below, so that a page that brings no content, or the wrong kind,
    // doesn't block later openings.
    if (comingPage == page) comingPage = nullptr;
    if (!content) co_return;
    const auto window = content.As<UiWindow>();
    if (!window) throw StateError(page->ToText() + " shows no UiWindow");
    window->windowId = id;
    openWindows[id] = window;
}

void WindowManager::Close(int id) {
    const auto window = Find(id);
    if (!window) return;
    // Find has answered a window, so there is an instance. The entry goes first, so a close hook
    // that asks IsOpen for this id already hears no.
    Instance()->openWindows.erase(id);
    WindowRegistry::CloseWindow(window);
}

int WindowManager::PruneClosed() {
    const auto isClosed = [](const auto& entry) { return !entry.second || !entry.second->IsOpen(); };
    return static_cast<int>(std::erase_if(openWindows, isClosed));
}

Ref<UiWindow> WindowManager::Find(int id) {
    return With<WindowManager>(Ref<UiWindow>(), [&](WindowManager& manager) {
        const auto found = manager.openWindows.find(id);
        const bool isOpen = found != manager.openWindows.end() && found->second && found->second->IsOpen();
        return isOpen ? found->second : Ref<UiWindow>();
    });
}

}  // namespace mirelane
