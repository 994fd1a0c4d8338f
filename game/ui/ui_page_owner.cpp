#include "game/ui/ui_page_owner.h"

#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<UiPageOwner> registeredUiPageOwner;

void UiPageOwner::TryBindPage(UiPage& newPage) {
    int steps = 0;
    for (const Transform* at = transform; at != &newPage.root->GetTransform(); at = at->Parent()) {
        if (!at) return;
        ++steps;
    }
    if (page && steps > depth) return;
    page = &newPage;
    depth = steps;
}

void UiPageOwner::Report(UiEventKind kind, const PointerEvent& event) {
    // What a pointer began it ends, even if the item was switched off meanwhile: else that stayed pressed.
    const bool ends = kind == UiEventKind::PointerUp || kind == UiEventKind::PointerExit;
    const auto item = GetComponent<UiButtonItem>();
    const bool isSilent = !ends && item && !item->IsRunning();
    if (!isSilent && std::ranges::find(ignoredEvents, kind) == ignoredEvents.end())
        UiPageManager::PostItemEvent(*this, kind, event);
}

}  // namespace mirelane
