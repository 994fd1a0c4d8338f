#pragma once

#include "game/screens/common/pan_pass.h"

namespace mirelane {

/// One of the two backgrounds that take turns behind a leaf of the sketchbook. It always passes sideways.
class ScatterPanner final : public PanPass {
public:
    Vector2 frameSize{200, 100};

    /// To the right from an even slot, to the left from an odd one.
    void Play(const Ref<Sprite>& sprite, int slot, Vector2 frame);
};

}  // namespace mirelane
