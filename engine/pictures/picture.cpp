/*
 * Computes with rectangles of whole pixels: rounds, cuts, joins and splits them.
 */
#include "engine/pictures/picture.h"

#include <algorithm>
#include <cmath>

#include "engine/base/numbers.h"

namespace engine {

Region Region::Nearest(const Rect& rect) {
    constexpr float far = 1 << 24;
    // Up to 2^24 a float holds every whole number. NaN fails the comparison and becomes the lower
    // limit.
    const auto whole = [&](float edge) {
        return ToInt(std::round(edge > -far ? std::min(edge, far) : -far));
    };
    const int x = whole(rect.x), y = whole(rect.y);
    // Edges are rounded, not sizes: x 0.4 and width 1.2 give the edges 0 and 2, so the width is 2.
    return {x, y, std::max(whole(rect.XMax()) - x, 0), std::max(whole(rect.YMax()) - y, 0)};
}

Rect Region::ToRect() const {
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height)};
}

Region Region::Within(const Region& other) const {
    const int left = std::max(x, other.x), bottom = std::max(y, other.y);
    // Regions that lie apart give size 0, never a negative one.
    return {left, bottom, std::max(std::min(XMax(), other.XMax()) - left, 0),
            std::max(std::min(YMax(), other.YMax()) - bottom, 0)};
}

std::array<Region, 4> Region::Around(const Region& hole) const {
    // Below and above take the full width, left and right only the hole's height, so none overlap.
    return {{{x, y, width, hole.y - y},
             {x, hole.YMax(), width, YMax() - hole.YMax()},
             {x, hole.y, hole.x - x, hole.height},
             {hole.XMax(), hole.y, XMax() - hole.XMax(), hole.height}}};
}

Region Region::With(const Region& other) const {
    const int left = std::min(x, other.x), bottom = std::min(y, other.y);
    return {left, bottom, std::max(XMax(), other.XMax()) - left, std::max(YMax(), other.YMax()) - bottom};
}

}  // namespace engine
