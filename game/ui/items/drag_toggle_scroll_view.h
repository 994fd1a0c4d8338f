#pragma once

#include "engine/interface/scroll_view.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// A scroll view whose dragging can be switched off and on again while the pointer is down. The content then
/// goes on from where it stands, without a jump.
class DragToggleScrollView final : public ScrollView {
public:
    void SetDragEnabled(bool enabled);

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    bool dragEnabled = true;
    std::optional<PointerEvent> drag;  // as it is now, by the pointer that began
};

}  // namespace mirelane
