#pragma once

#include <vector>

#include "game/foundation/singleton.h"

namespace mirelane {

/// Places and measures that a developer's own screens can go by.
class DebugLayoutSettings final : public Component {
public:
    std::vector<Vector2> places = std::vector<Vector2>(9);
    float rowHeight = 32, columnWidth = 120;

    static void Describe(Description& d);
};

}  // namespace mirelane
