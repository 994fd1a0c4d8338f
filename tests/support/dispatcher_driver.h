#pragma once

#include "game/foundation/update_dispatcher.h"

namespace mirelane {

/// What the system manager does in the game.
class DispatcherDriver final : public Component {
public:
    void Update() override { UpdateDispatcher::Instance()->RunUpdate(); }
    void LateUpdate() override { UpdateDispatcher::Instance()->RunLateUpdate(); }
};

}  // namespace mirelane
