/*
 * Opens the requested window, either at once from a prefab's event or as a page after the
 * thumbnails have loaded. Both ways look the window up through Target.
 */
#include "game/screens/start_menu/window_opener.h"

#include <algorithm>

#include "engine/tasks/waits.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<WindowOpener> registeredWindowOpener;

void WindowOpener::Describe(Description& d) {
    d.Field("current", &WindowOpener::current);
    d.Field("next", &WindowOpener::next);
    d.Field("request", &WindowOpener::request);
    d.Method("Open", &WindowOpener::Open);
}

const WindowRecord& WindowOpener::Target() const {
    // The registry's record wins over the request's own, which serves when there is no registry or
    // no record of that name.
    if (!WindowRegistry::HasInstance()) return request.target;
    const auto& records = WindowRegistry::Instance()->records;
    const auto named = std::ranges::find(records, request.target.name, &WindowRecord::name);
    return named == records.end() ? request.target : *named;
}

void WindowOpener::Open() {
    WindowRegistry::OpenWindow(Target(), request.sortOrder);
    current = next;
}

Task<> WindowOpener::OpenWhenReady() {
    co_await Until([] { return With<SaveThumbnailService>(false, &SaveThumbnailService::IsLoaded); });
    // The lookup comes after the wait, so it sees the registry as it is by then.
    UiPageManager::OpenPage(request.sortOrder, Target());
}

void WindowOpener::SetManagerLayer() {
    constexpr int layer = 14;
    With<UiPageManager>([](UiPageManager& manager) { manager.fadeSettings.overlaySortOrder = layer; });
}

}  // namespace mirelane
