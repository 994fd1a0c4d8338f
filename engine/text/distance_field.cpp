/*
 * Turns a closed outline into a small picture of distances, one byte a pixel. The constructor
 * measures the outline, adds a margin and hands each line to a Grid, which keeps the smallest
 * squared distance per pixel and notes where the winding changes. A last pass along each row sums
 * up those changes to tell inside from outside, and joins that sign with the distance. The grid
 * has its origin at the field's lower left corner, so lines are shifted before they are added.
 */
#include "engine/text/distance_field.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace engine {
namespace {

struct Grid {
    int width, height;
    std::vector<float> squares;  // squared distance to the nearest line
    std::vector<int> turns;      // how much more often a pixel is wound around than its left neighbour

    Grid(int width, int height)
        : width(width),
          height(height),
          squares(static_cast<std::size_t>(width) * height, DistanceField::reach * DistanceField::reach),
          turns(squares.size()) {}

    std::size_t Row(int y) const { return static_cast<std::size_t>(y) * width; }

    void Add(Vector2 from, Vector2 to) {
        constexpr float reach = DistanceField::reach;
        const Vector2 way = to - from;
        // The line must have a length, or this divides by zero; the constructor leaves out those
        // without.
        const float inverse = 1 / Dot(way, way);
        const int left = std::max(0, static_cast<int>(std::min(from.x, to.x) - reach));
        const int columns = static_cast<int>(std::max(from.x, to.x) + reach) + 1 - left;
        // 13 columns become 16. The extra pixels get true distances too, so the minimum stays
        // right.
        const int right = std::min(width, left + (columns + 3) / 4 * 4);  // four at a time are the quickest
        const int bottom = std::max(0, static_cast<int>(std::min(from.y, to.y) - reach));
        const int top = std::min(height, static_cast<int>(std::max(from.y, to.y) + reach) + 1);
        for (int y = bottom; y < top; ++y) {
            float* const row = squares.data() + Row(y);
            const float py = static_cast<float>(y) + 0.5f - from.y;
            for (int x = left; x < right; ++x) {  // nearly all the time of a new glyph goes by in here
                const float px = static_cast<float>(x) + 0.5f - from.x;
                // How far along the line its nearest point lies, from 0 to 1; the clamp makes the
                // ends count beyond them.
                const float along = std::clamp((px * way.x + py * way.y) * inverse, 0.0f, 1.0f);
                const float dx = px - along * way.x, dy = py - along * way.y;
                row[x] = std::min(row[x], dx * dx + dy * dy);
            }
        }
        Wind(from, to);
    }

    // Everything right of a line is wound around once more, or once less.
    void Wind(Vector2 from, Vector2 to) {
        const int turn = to.y > from.y ? 1 : -1;
        if (turn < 0) std::swap(from, to);
        const float slope = (to.x - from.x) / (to.y - from.y);
        // A row counts if its centre lies at or above the lower end and below the upper one, so a
        // corner shared by two lines is not counted twice. From 2 to 4.5 these are rows 2 and 3; a
        // line going on from 4.5 begins with row 4. A level line has no rows, so its slope is
        // never used.
        for (int y = static_cast<int>(std::ceil(from.y - 0.5f)); static_cast<float>(y) + 0.5f < to.y; ++y) {
            const float x = from.x + (static_cast<float>(y) + 0.5f - from.y) * slope;
            turns[Row(y) + static_cast<std::size_t>(std::ceil(x - 0.5f))] += turn;
        }
    }
};

}  // namespace

DistanceField::DistanceField(std::span<const OutlineLine> outline) {
    if (outline.empty()) return;
    Vector2 low = outline[0].from, high = low;
    for (const OutlineLine& line : outline) {
        // The starts are enough: in a closed outline each line ends where another begins.
        low = {std::min(low.x, line.from.x), std::min(low.y, line.from.y)};
        high = {std::max(high.x, line.from.x), std::max(high.y, line.from.y)};
    }
    constexpr float largest = 1000;
    if (high.x - low.x > largest || high.y - low.y > largest) return;
    // One pixel more than the distances need, so that the edge is nothing but outside.
    left = static_cast<int>(std::floor(low.x)) - reach - 1;
    bottom = static_cast<int>(std::floor(low.y)) - reach - 1;
    // For x from 0.3 to 10.2, left is -7 and the width 11 + 7 + 7 = 25.
    width = static_cast<int>(std::ceil(high.x)) + reach + 1 - left;
    height = static_cast<int>(std::ceil(high.y)) + reach + 1 - bottom;

    Grid grid(width, height);
    const Vector2 corner{static_cast<float>(left), static_cast<float>(bottom)};
    for (const auto [from, to] : outline)
        if (from != to) grid.Add(from - corner, to - corner);

    values.resize(grid.squares.size());
    for (int y = 0; y < height; ++y) {
        int winding = 0;
        for (std::size_t at = grid.Row(y); at < grid.Row(y + 1); ++at) {
            winding += grid.turns[at];
            const float distance = std::sqrt(grid.squares[at]) / reach;
            // The distance is at most 1 here. The outline itself gives 128, 3 pixels outside give
            // 64 and 3 inside 191; the full reach gives 0 or 255.
            values[at] = static_cast<std::uint8_t>(128 + (winding ? 127.5f : -127.5f) * distance);
        }
    }
}

}  // namespace engine
