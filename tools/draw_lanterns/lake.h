#pragma once

#include <vector>

#include "engine/base/math.h"

using namespace engine;

/// Paper lanterns over a lake at dusk, at one moment. The picture is one unit high and begins in its lower
/// left corner.
class Lake {
public:
    explicit Lake(float time);
    Color At(Vector2 place) const;

private:
    struct Lantern {
        Vector2 place;     // its middle
        Vector2 mirrored;  // the same in the water
        float size, light;
    };

    Color Sky(Vector2 place) const;
    Color Water(Vector2 place) const;
    float Reeds(Vector2 place) const;

    float time;
    std::vector<Lantern> lanterns;  // the farthest first
};
