#pragma once

namespace engine {

/// How a tween spends its time. Content and saved values know them by number.
enum class Ease {
    Linear = 1,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InBack = 26,
    OutBack,
    InOutBack,
};

/// Where the value stands, 0 at the start and 1 at the end, when `part` of the time has passed. The back
/// eases run past their ends by `overshoot`.
float Eased(Ease ease, float part, float overshoot = 1.70158f);

}  // namespace engine
