#pragma once

#include "engine/scene/component.h"
#include "game/foundation/utilities/int_array_state.h"

namespace mirelane {

/// The least that can run a window: open until it is closed, or until its steps have come to their end.
class UiStepLatch final : public Component {
public:
    IntArrayState steps{4};
    float frameTime = 0;

    bool IsOpen() const { return open; }
    void Open() { open = true; }
    void Close();
    void Step(float deltaTime);

private:
    bool open = false;
};

}  // namespace mirelane
