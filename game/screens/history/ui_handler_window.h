#pragma once

#include "game/ui/controller_group.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// What runs a UiHandlerWindow, on the same object.
struct IUiWindowHandler {
    virtual ~IUiWindowHandler() = default;

    virtual void Bind(const Ref<UiWindow>& window) = 0;
    virtual bool IsOpen() const = 0;
    /// The item whose drags it wants to hear of, if there is one.
    virtual Ref<UiButtonItem> GetDragItem() const { return {}; }
    virtual void DragTo(Vector2 /*screenPoint*/, float /*seconds*/) {}
    // Its `Update` and its `LateUpdate`, which are not the engine's: they rest while the window is hidden.
    virtual void Step(float deltaTime) = 0;
    virtual void Reset() {}
};

/// A window under which the scene stands still; only its music goes on.
class UiHandlerWindow final : public ControllerGroup<IUiWindowHandler, UiWindow> {
public:
    void Initialise() override;
    void Release() override;
    bool HandleEvent(const UiItemEventRecord& event) override;
};

}  // namespace mirelane
