#pragma once

#include "game/screens/common/widgets/vertical_slide_mover.h"

namespace mirelane {

/// Beside a button: its first stop is in sight, its second below the screen. It steps itself.
class NoticeListSlider final : public VerticalSlideMover {
public:
    void Show(float seconds, float delay) { MoveToFirst(seconds, delay); }
    void Hide(float seconds, float delay) { MoveToSecond(seconds, delay); }

    void Awake() override;
    void Update() override;
};

}  // namespace mirelane
