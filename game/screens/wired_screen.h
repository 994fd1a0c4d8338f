#pragma once

#include "game/ui/screen_base.h"

namespace mirelane {

/// A screen whose entries do what its prefab wires to their code events, by pointer, key or pad.
class WiredScreen : public ScreenBase, public IMenuItemHandler {
public:
    void Awake() override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
};

}  // namespace mirelane
