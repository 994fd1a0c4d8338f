/*
 * Opens windows as pages, by the name of a record or by given options, and keeps a list of the
 * open ones. The ways to open meet in OpenWindow, which gets the page at once and leaves the rest
 * to OpenAsync; that waits for the content and files the window in openWindows. Until then an
 * entry in requests stands for the page, which ClosePageWindow can withdraw and IsWindowComing
 * looks at. Open windows are closed through CloseWindow, except when the registry itself is
 * destroyed.
 */
#include "game/ui/windows/window_registry.h"

#include "engine/base/log.h"
#include "game/platform/system_manager.h"
#include "game/ui/open_page.h"

namespace mirelane {

static const Registered<WindowRegistry> registeredWindowRegistry;

void WindowRegistry::Preload(std::string_view name) {
    if (const WindowRecord* record = FindRecord(name)) record->Load();
}

Ref<UiPage> WindowRegistry::Open(std::string_view name, int sortOrder, Callback built, Callback closed) {
    const WindowRecord* record = FindRecord(name);
    return record ? OpenWindow(*record, sortOrder, std::move(built), std::move(closed)) : nullptr;
}

Ref<UiPage> WindowRegistry::OpenVariant(std::string_view name, std::string prefabName, int sortOrder,
                                        Callback built, Callback closed) {
    const WindowRecord* record = FindRecord(name);
    if (!record) return {};
    // A copy, so that the other prefab name doesn't stay in the record for the next opening.
    UiPageOptions options = *record;
    options.prefabName = std::move(prefabName);
    return OpenWindow(options, sortOrder, std::move(built), std::move(closed));
}

Ref<UiPage> WindowRegistry::OpenWindow(const UiPageOptions& options, int sortOrder, Callback built,
                                       Callback closed) {
    return With<WindowRegistry>(Ref<UiPage>(), [&](WindowRegistry& registry) {
        const auto page = UiPageManager::OpenPage(sortOrder, options);
        if (!page) throw StateError(registry.ToText() + " opens a window, but there is no page manager");
        // The page is built in later frames, so a callback set after OpenPage still comes in time.
        page->builtCallback = std::move(built);
        registry.OpenAsync(page, std::move(closed));
        return page;
    });
}

Task<> WindowRegistry::OpenAsync(Ref<UiPage> page, Callback closed) {
    // The iterator is held across the wait, so requests must be a container in which adding or
    // erasing other entries leaves it valid.
    const auto request = requests.insert(requests.end(), {page});
    const int sortOrder = page->sortOrder;
    const auto window = co_await OpenedContent<UiItemGroup>(page);
    const bool isWanted = !request->withdrawn;
    requests.erase(request);
    // A withdrawn window is neither listed nor told of as a failure; ClosePageWindow sees to its
    // page.
    if (!isWanted) co_return;
    if (!window || page->IsEmpty()) {  // the log says why
        UiPageManager::ClosePage(window);
        UiPageManager::FadeIn(-1);
        // OpenPage turned menu input off, and a window that failed can't turn it on again.
        UiPageManager::SetMenuInputEnabled(true);
        TellOfFailure(sortOrder);
        co_return;
    }
    window->closedCallback = std::move(closed);
    window->BuildItemMap();
    page->BuildItemMap();
    openWindows.push_back(window);
}

void WindowRegistry::TellOfFailure(int sortOrder) {
    With<WindowRegistry>([sortOrder](WindowRegistry& registry) {
        if (registry.failedCallback) registry.failedCallback(sortOrder);
    });
}

void WindowRegistry::CloseWindow(const Ref<UiItemGroup>& window) {
    With<WindowRegistry>([&](WindowRegistry& registry) {
        if (!window) return;
        const Ref<UiItemGroup> closed = window;  // it may lie in the very list that it leaves
        // It leaves the list before its hook runs, so a hook that closes by class name doesn't
        // come back to the same window.
        std::erase(registry.openWindows, closed);
        Guard(closed.Get(), [&] { closed->InvokeCloseHook(); });  // its page goes all the same
        UiPageManager::SetMenuInputEnabled(true);
        UiPageManager::ClosePage(closed);
    });
}

void WindowRegistry::ClosePageWindow(const Ref<UiPage>& page) {
    if (!page) return;
    With<WindowRegistry>([&](WindowRegistry& registry) {
        // Marked even if the page is open already: OpenAsync may not have resumed yet, and would
        // otherwise list a window that has been closed.
        for (Request& request : registry.requests) request.withdrawn |= request.page == page;
    });
    if (UiPageManager::IsPageOpen(page)) return CloseWindow(page->content);
    if (page->Close()) UiPageManager::SetMenuInputEnabled(true);
}

bool WindowRegistry::IsWindowComing() {
    return With<WindowRegistry>(false, [](WindowRegistry& registry) {
        return std::ranges::any_of(registry.requests, [](const Request& request) {
            // A request lasts until OpenAsync resumes, but from Opening on its page no longer
            // counts as coming.
            return request.page && request.page->State() < UiPageState::Opening;
        });
    });
}

void WindowRegistry::Close(std::string_view className) { CloseWindow(FindOpenWindow(className)); }

Ref<UiItemGroup> WindowRegistry::FindOpenWindow(std::string_view className) {
    return With<WindowRegistry>(Ref<UiItemGroup>(), [&](WindowRegistry& registry) {
        for (const auto& window : registry.openWindows)
            if (window && window->ClassName() == className) return window;
        return Ref<UiItemGroup>();
    });
}

void WindowRegistry::CloseFinished() {
    std::erase(openWindows, nullptr);
    // CloseWindow erases from openWindows, so the loop runs over a copy.
    for (const auto& window : std::vector(openWindows)) {
        if (!window || window->IsOpen()) continue;
        const auto page = window->GetOwnerPage();
        // A window that isn't open while its page is still being built is not finished, and stays.
        // One without a page is closed at once.
        if (!page || page->IsBuilt()) CloseWindow(window);
    }
}

void WindowRegistry::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    if (SystemManager::IsQuitting()) return;
    // Calling ClosePage directly passes by CloseWindow, which would erase from the list that is
    // walked here.
    for (const auto& window : openWindows) UiPageManager::ClosePage(window);
}

// The answer points into records, so it must not be kept beyond a change of that list. Of two
// records with the same name the first is found.
const WindowRecord* WindowRegistry::FindRecord(std::string_view name) {
    return With<WindowRegistry>(static_cast<const WindowRecord*>(nullptr), [&](WindowRegistry& registry) {
        const auto found = std::ranges::find(registry.records, name, &WindowRecord::name);
        return found == registry.records.end() ? nullptr : &*found;
    });
}

}  // namespace mirelane
