#include "game/ui/items/drag_toggle_scroll_view.h"

namespace mirelane {

static const Registered<DragToggleScrollView> registeredDragToggleScrollView;

void DragToggleScrollView::SetDragEnabled(bool enabled) {
    if (std::exchange(dragEnabled, enabled) == enabled || !drag) return;
    if (enabled) return ScrollView::OnBeginDrag(*drag);
    ScrollView::OnEndDrag(*drag);
    velocity = {};
}

void DragToggleScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!dragEnabled || drag) return;
    drag = event;
    ScrollView::OnBeginDrag(event);
}

void DragToggleScrollView::OnDrag(const PointerEvent& event) {
    if (drag && drag->pointerId == event.pointerId) drag = event;
    if (dragEnabled) ScrollView::OnDrag(event);
}

void DragToggleScrollView::OnEndDrag(const PointerEvent& event) {
    if (drag && drag->pointerId == event.pointerId) drag.reset();
    ScrollView::OnEndDrag(event);
}

}  // namespace mirelane
