/*
 * Builds the input text for one frame and passes it to the overlay, until the exit key is pressed.
 */
#include "game/debug/debug_status_display.h"

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "game/debug/debug_overlay.h"
#include "game/input/input_action_registry.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<DebugStatusDisplay> registeredDebugStatusDisplay;

bool DebugStatusDisplay::ShowInputState() {
    if (InputActionRegistry::IsPressed(DebugExitKey)) return false;
    std::string text = DebugOverlay::InputStateText();
    if (const auto& mouse = Input::Now().mouse)
        text +=
            Format("mouse {0}  window {1}\n", mouse->position, mouse->position * SystemManager::GetScale());
    // The overlay writes over a message at its next update, so the caller has to call this every
    // frame while it returns true.
    DebugOverlay::SetMessage(text);
    return true;
}

}  // namespace mirelane
