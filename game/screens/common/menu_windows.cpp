#include "game/screens/common/menu_windows.h"

#include "game/ui/ui_page_manager.h"

namespace mirelane {

Arrival CheckArrival(const Ref<UiPage>& window) {
    if (window && !window->IsEmpty()) return window->IsBuilt() ? Arrival::Built : Arrival::Pending;
    WindowRegistry::ClosePageWindow(window);
    return Arrival::Failed;
}

void CloseMenuWindow(std::string_view name) {
    for (const auto& page : UiPageManager::GetPagesWithSortOrder(menuSortOrder))
        if (page->options.prefabName == name) WindowRegistry::ClosePageWindow(page);
}

}  // namespace mirelane
