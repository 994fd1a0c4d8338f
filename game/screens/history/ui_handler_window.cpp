/*
 * Ties a window to the handler that runs it. The stage is paused from Initialise to Release, and
 * drags on the item that the handler names are passed to its DragTo.
 */
#include "game/screens/history/ui_handler_window.h"

#include "game/effects/particles/effect_pause_page.h"

namespace mirelane {

static const Registered<UiHandlerWindow> registeredUiHandlerWindow;

void UiHandlerWindow::Initialise() {
    ControllerGroup::Initialise();
    controller->Bind(this);
    PauseStage(true);
}

void UiHandlerWindow::Release() {
    ControllerGroup::Release();
    PauseStage(false);
}

bool UiHandlerWindow::HandleEvent(const UiItemEventRecord& event) {
    if (event.kind == UiEventKind::Drag) {
        const auto item = controller->GetDragItem();
        if (item && event.sender == Ref(item->gameObject) && item->Takes(event))
            controller->DragTo(event.pointer.position, 0);
    }
    // A drag that was passed on still goes through the group.
    return ControllerGroup::HandleEvent(event);
}

}  // namespace mirelane
