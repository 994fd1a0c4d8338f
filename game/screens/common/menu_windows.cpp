/*
 * Settles what has become of a requested window, and closes pages on the menus' sort order by
 * record name. A null window counts as failed, with nothing to close or report.
 */
#include "game/screens/common/menu_windows.h"

#include "game/ui/ui_page_manager.h"

namespace mirelane {

Arrival CheckArrival(const Ref<UiPage>& window) {
    if (window && !window->IsEmpty()) return window->IsBuilt() ? Arrival::Built : Arrival::Pending;
    if (window) {
        // Read before the close, so the report doesn't depend on what is left of the window
        // afterwards.
        const int sortOrder = window->sortOrder;
        WindowRegistry::ClosePageWindow(window);
        WindowRegistry::TellOfFailure(sortOrder);
    }
    return Arrival::Failed;
}

void CloseMenuWindow(std::string_view name) {
    for (const auto& page : UiPageManager::GetPagesWithSortOrder(menuSortOrder))
        if (page->options.prefabName == name) WindowRegistry::ClosePageWindow(page);
}

}  // namespace mirelane
