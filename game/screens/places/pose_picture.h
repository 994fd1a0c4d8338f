#pragma once

#include "game/screens/common/pan_pass.h"

namespace mirelane {

/// One of the views that pass above the pages: sideways if it is wider than its frame, else up or down.
class PosePicture final : public PanPass {
public:
    /// The size of its frame.
    Vector2 viewport{1676, 348};

    Tween PlayPan(int turn);

    void Awake() override;
    static void Describe(auto& v) {
        PanPass::Describe(v);
        v.Field("viewport", &PosePicture::viewport);
    }

private:
    bool horizontal = false;
};

}  // namespace mirelane
