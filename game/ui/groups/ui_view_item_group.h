#pragma once

#include "game/ui/controller_group.h"

namespace mirelane {

/// On the object of a UiViewItemGroup: runs the window.
struct IUiGroupView {
    virtual ~IUiGroupView() = default;
    virtual bool IsOpen() const = 0;
    /// The frame's work, while the window can be seen, and the end of the frame.
    virtual void Step(float deltaTime) = 0;
    virtual void Reset() = 0;
};

/// The group of a window that leaves its work to any view.
class UiViewItemGroup final : public ControllerGroup<IUiGroupView> {
public:
    bool IsViewReady() const { return IsOpen(); }
};

}  // namespace mirelane
