#pragma once

#include "game/platform/message_window_view.h"
#include "game/ui/controller_group.h"

namespace mirelane {

/// The group of the window that is open while something is saved or loaded.
class UiScreenG final : public ControllerGroup<MessageWindowView> {};

}  // namespace mirelane
