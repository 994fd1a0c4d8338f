#pragma once

#include "engine/scene/component.h"
#include "game/foundation/utilities/int_array_state.h"
#include "game/screens/history/ui_handler_window.h"

namespace mirelane {

/// The least that can run a window: open until it is closed, or until its steps have come to their end.
class UiStepLatch final : public Component, public IUiWindowHandler, public IMenuItemHandler {
public:
    IntArrayState steps{4};
    float frameTime = 0;

    bool IsOpen() const override { return open; }
    void Open() { open = true; }
    void Close();

    void Bind(const Ref<UiWindow>&) override { Open(); }
    void Step(float deltaTime) override;
    /// A press on one of its items closes it.
    bool OnItemEvent(const UiItemEventRecord& event) override;

private:
    bool open = false;
};

}  // namespace mirelane
