/*
 * Keeps a window open from Bind until a press, or a first step count of 4, closes it.
 */
#include "game/screens/history/ui_step_latch.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<UiStepLatch> registeredUiStepLatch;

void UiStepLatch::Close() {
    open = false;
    ++steps[0];
}

bool UiStepLatch::OnItemEvent(const UiItemEventRecord& event) {
    if (open && event.IsPress()) Close();
    return true;
}

void UiStepLatch::Step(float deltaTime) {
    constexpr int lastStep = 4;
    frameTime = deltaTime;
    // Close raises the count to 5, so this doesn't hold again next frame.
    if (steps[0] == lastStep) Close();
}

}  // namespace mirelane
