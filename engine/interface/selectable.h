#pragma once

#include "engine/interface/event_system.h"

namespace engine {

/// On an object that a press selects.
class Selectable : public Component {
public:
    void Select() { EventSystem::Select(gameObject); }
};

}  // namespace engine
