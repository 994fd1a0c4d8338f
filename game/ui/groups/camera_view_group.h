#pragma once

#include "game/ui/ui_item_group.h"

namespace mirelane {

/// Shows on its raw image what the fourth of the game's cameras sees.
class CameraViewGroup final : public UiItemGroup {
public:
    void Initialise() override;
};

}  // namespace mirelane
