/*
 * Works out the colour of any one place in a night picture of lanterns over a lake. The
 * constructor sets out the lanterns for a moment in time, from the far shore to the near one, and
 * At then paints from back to front: sky or water, each lantern with its glow, and the reeds.
 * Nothing is kept from one moment to the next: positions come from the time and from Chance, which
 * gives the same number the same value, so stars and reeds stay where they are between frames.
 */
#include "tools/draw_lanterns/lake.h"

#include <algorithm>
#include <array>
#include <span>

namespace {

constexpr float horizon = 0.42f, breadth = 16.0f / 9;
constexpr Vector2 moon{1.36f, 0.8f};

// Shifts bind tighter than `&`, so green is the middle byte: 0xe8a07e gives 232, 160 and 126, each
// over 255.
constexpr Color Rgb(int code) {
    return {static_cast<float>(code >> 16) / 255, static_cast<float>(code >> 8 & 255) / 255,
            static_cast<float>(code & 255) / 255};
}
constexpr Color moonlight = Rgb(0xffe9c0), lamplight{1, 0.5f, 0.12f};

// From the horizon up, and from the near shore out.
struct Stop {
    // Must grow from stop to stop, as Gradient searches upwards and divides by the difference.
    float at;
    Color colour;
};
constexpr std::array skyColours{Stop{0, Rgb(0xe8a07e)},     Stop{0.08f, Rgb(0xc9788a)},
                                Stop{0.2f, Rgb(0x8a5f8c)},  Stop{0.34f, Rgb(0x4a467a)},
                                Stop{0.48f, Rgb(0x2c3160)}, Stop{0.6f, Rgb(0x181d40)}};
constexpr std::array waterColours{Stop{0, Rgb(0x171833)}, Stop{0.3f, Rgb(0x3a3459)},
                                  Stop{0.65f, Rgb(0x5f4f7c)}, Stop{0.88f, Rgb(0xb5838c)},
                                  Stop{1, Rgb(0xdba48f)}};

Color Mix(Color a, Color b, float part) { return a + (b - a) * Clamp01(part); }
Color Gradient(std::span<const Stop> stops, float at) {
    // Needs two stops or more. A sky height of 0.25 ends between 0.2 and 0.34, about 0.36 of the
    // way; places outside of the stops take the end colours, because Mix clamps.
    std::size_t i = 1;
    while (i + 1 < stops.size() && at > stops[i].at) ++i;
    const Stop &from = stops[i - 1], &to = stops[i];
    return Mix(from.colour, to.colour, (at - from.at) / (to.at - from.at));
}
/// Light that never makes a colour brighter than white.
Color Lit(Color colour, Color light, float strength) {
    // Light fills a part of what is missing to white: a channel of 0.4 under a light of 0.5 at
    // full strength becomes 0.7.
    return colour + (Color::White() - colour) * light * strength;
}

/// From 0 at `from` to 1 at `to`.
float Rise(float from, float to, float value) {
    // `from` may be the larger one, which turns the curve round. Covers relies on that: it gives 1
    // at -softness, 0.5 on the edge and 0 at +softness.
    const float t = Clamp01((value - from) / (to - from));
    return t * t * (3 - 2 * t);
}
float Bell(float distance) { return std::exp(-distance * distance); }
float Fraction(float value) { return value - std::floor(value); }
/// 1 where the distance to an edge is below 0, as inside of a shape.
float Covers(float distance, float softness = 0.0008f) { return Rise(softness, -softness, distance); }
/// Anything from 0 to 1, but the same for the same number.
float Chance(int number) {
    // Unsigned numbers wrap round, so large and negative inputs are fine too. Callers add offsets
    // such as 100 or 300 to get unrelated values for the same thing.
    auto n = static_cast<std::uint32_t>(number) * 747796405u + 2891336453u;
    n = ((n >> 15) ^ n) * 277803737u;
    return static_cast<float>((n >> 22 ^ n) & 0xffff) / 65535;
}

/// A paper lantern about the middle, one unit high; the alpha tells how much of the place it covers.
Color Paper(Vector2 at) {
    constexpr float line = 0.008f, soft = 0.006f;
    // The mirrored x draws both sides at once. The body is 0.28 wide to each side at the middle
    // and about 0.22 at its ends.
    const float x = std::abs(at.x), y = at.y, half = 0.2f + 0.08f * std::cos(y * 3.4f);
    // The larger of two distances is below 0 only where both are, so each part is the overlap of a
    // width and a height.
    const float body = Covers(std::max(x - half, std::abs(y) - 0.4f), soft),
                lid = Covers(std::max(x - 0.18f + 0.9f * (y - 0.44f), std::abs(y - 0.44f) - 0.055f), soft),
                foot = Covers(std::max(x - 0.15f, std::abs(y + 0.42f) - 0.035f), soft);
    const float ribs = std::max(
        {Bell(x / line), Bell((x - half * 0.5f) / line), Bell(y / line), Bell((std::abs(y) - 0.2f) / line)});
    // The flame sits a little below the middle, where the paper is palest.
    const float fromFlame = Length(Vector2{at.x * 2.4f, (y + 0.12f) * 1.3f});
    const Color paper = Mix(Mix(Rgb(0xfff3d0), Rgb(0xf0913c), fromFlame), Rgb(0xb9743d), ribs * 0.6f);
    const float frame = std::max(lid, foot);
    return Mix(paper, Rgb(0x33254a), frame).WithAlpha(std::max(body, frame));
}

}  // namespace

Lake::Lake(float time) : time(time) {
    constexpr int count = 17;
    for (int i = 0; i < count; ++i) {
        const auto number = static_cast<float>(i);
        // The power crowds lanterns towards the far shore: the middle one, at 8 of 16, is only
        // 0.29 of the way to us.
        const float near = std::pow(number / (count - 1), 1.8f);  // from the far shore to us
        const float speed = 0.012f + 0.05f * near, size = 0.028f + 0.14f * near;
        // 5 and 17 share no factor, so each lantern gets a slot of its own, and neighbours in
        // depth are not neighbours across.
        const float start = (static_cast<float>(i * 5 % count) + 0.8f * Chance(i)) / count - 0.08f;
        const float x = start * breadth + speed * time + 0.004f * std::sin(time * 0.8f + 2 * number);
        const float surface = horizon - 0.006f - 0.22f * near;  // of the water below it
        const float height = size + (0.05f + 0.3f * Chance(i + 100)) * (0.5f + 0.9f * near) +
                             0.3f * speed * time + 0.006f * std::sin(time * 1.1f + number);
        // The image lies as far below the water's surface as the lantern floats above it. At
        // paints in this order, so nearer lanterns cover farther ones.
        lanterns.push_back({{x, surface + height},
                            {x, surface - height},
                            size,
                            0.9f + 0.1f * std::sin(time * (2 + Chance(i)) + number)});
    }
}

Color Lake::Sky(Vector2 place) const {
    const float up = place.y - horizon;
    Color colour = Gradient(skyColours, up);

    // Stars, one to a cell.
    const Vector2 cell = place * 26;
    // Rows and columns give different cells different numbers as long as there are fewer than 131
    // rows.
    const int number = static_cast<int>(cell.x) * 131 + static_cast<int>(cell.y);
    // Keeping the star 0.2 away from the cell's sides, five times its glow's width, means that no
    // glow is cut off there.
    const Vector2 star{0.2f + 0.6f * Chance(number), 0.2f + 0.6f * Chance(number + 7777)};
    const float fromStar = Length(Vector2{Fraction(cell.x), Fraction(cell.y)} - star);
    const float twinkle =
        Chance(number + 5) * (0.7f + 0.3f * std::sin(time * 2 + static_cast<float>(number)));
    // Stars fade out towards the horizon. They are lit before the moon and the hills are painted,
    // which therefore hide them.
    colour = Lit(colour, Color::White(), Bell(fromStar / 0.04f) * twinkle * Rise(0.15f, 0.45f, up));

    const float fromMoon = Length(place - moon);
    colour = Lit(colour, moonlight, 0.3f * Bell(fromMoon / 0.13f) + 0.14f * Bell(fromMoon / 0.28f));
    colour = Mix(colour, Rgb(0xfff0cf), Covers(fromMoon - 0.058f));

    // Two rows of hills with mist at their feet, then firs.
    const Color mist = Rgb(0xa8737f);
    const float farHills = 0.09f + 0.03f * std::sin(place.x * 2.7f + 0.9f) + 0.012f * std::sin(place.x * 7),
                nearHills = 0.05f + 0.035f * std::sin(place.x * 3.4f + 4) + 0.01f * std::sin(place.x * 5 + 1);
    colour = Mix(colour, Mix(mist, Rgb(0x75588a), up / 0.06f), Covers(up - farHills));
    colour = Mix(colour, Mix(mist, Rgb(0x52426f), up / 0.05f), Covers(up - nearHills));
    const float fir = place.x * 75;
    // A zigzag that is 0 at a cell's sides and 1 at its middle makes one pointed fir in each cell,
    // up to 0.034 high.
    const float tree =
        (0.008f + 0.026f * Chance(static_cast<int>(fir))) * (1 - std::abs(2 * Fraction(fir) - 1));
    // The least height of 0.004 closes the gaps between the firs.
    return Mix(colour, Rgb(0x584766), 0.85f * Covers(up - std::max(tree, 0.004f)));
}

Color Lake::Water(Vector2 place) const {
    const float out = place.y / horizon;  // 1 at the far shore
    Color colour = Gradient(waterColours, out);

    // Short streaks of light, in rows that draw together towards the far shore.
    const float row = 9 / (1.06f - out);
    const int rowNumber = static_cast<int>(row);
    const float pace = Chance(rowNumber);
    const float along =
        place.x * (3.5f + 0.03f * static_cast<float>(rowNumber)) + 9 * pace + time * (0.04f + 0.08f * pace);
    const int number = rowNumber * 57 + static_cast<int>(along);
    // At most 0.42 of a cell to either side, so a streak ends before its cell does.
    const float reach = 0.1f + 0.32f * Chance(number);
    const float streak = Rise(reach, reach - 0.05f, std::abs(Fraction(along) - 0.5f)) *
                         Bell((Fraction(row) - 0.5f) / (0.05f + 0.12f * out)) *
                         (0.6f + 0.4f * std::sin(time * 2.2f + static_cast<float>(number)));
    // The moon's path on the water widens from 0.09 at the far shore to 0.21 near us.
    const float belowMoon = Bell((place.x - moon.x) / (0.09f + 0.12f * (1 - out)));
    colour = Lit(colour, moonlight, streak * (0.12f * Chance(number + 1) + 0.6f * belowMoon));

    const float wave = 0.5f * std::sin(place.y * 330 * (1.5f - out) + time * 2.4f);
    for (const Lantern& lantern : lanterns) {
        // The wave, from -0.5 to 0.5, sways an image by up to 0.06 of the lantern's size, and
        // below also dims its core to between 0.4 and 1.
        const Vector2 at = (place - lantern.mirrored) / lantern.size + Vector2{0.12f * wave, 0};
        colour = Lit(colour, lamplight,
                     lantern.light * (0.8f * (0.7f + 0.6f * wave) * Bell(at.x / 0.3f) * Bell(at.y / 0.9f) +
                                      0.18f * Bell(at.x / 1.1f) * Bell(at.y / 1.7f)));
    }
    return colour;
}

/// How much of a place the reeds on the near shore cover.
float Lake::Reeds(Vector2 place) const {
    float covered = 0;
    for (int i = 0; i < 90; ++i) {
        // The product of two chances is mostly small, which crowds the reeds at the picture's
        // sides and leaves the middle open. Some start just outside.
        const float inward = 0.34f * Chance(i + 300) * Chance(i + 400) - 0.02f;
        const float foot = i % 2 ? breadth - inward : inward;
        const float height = (0.16f + 0.24f * Chance(i + 500)) * (1.1f - inward * 1.6f);
        const float up = place.y / height;
        if (up > 1) continue;
        // The square of the height keeps the foot still while the tip bends and sways.
        const float lean = 0.09f * (Chance(i + 600) - 0.5f) + 0.007f * std::sin(time * 1.3f + foot * 5);
        const float x = place.x - foot - lean * up * up;
        float edge = std::abs(x) - 0.0042f * (1 - up * up);
        // Shrinking the upright distance to 0.3 stretches a circle into a long head near the tip.
        if (i % 5 == 0)  // a cattail
            edge = std::min(edge, Length(Vector2{x, (up - 0.86f) * height * 0.3f}) - 0.007f);
        // The largest cover counts, not the sum, so crossing reeds never cover more than all of a
        // place.
        covered = std::max(covered, Covers(edge));
    }
    return covered;
}

Color Lake::At(Vector2 place) const {
    Color colour = place.y > horizon ? Sky(place) : Water(place);
    for (const Lantern& lantern : lanterns) {
        const Vector2 at = (place - lantern.place) / lantern.size;
        const float far = Length(at);
        // The glow is too faint to see at 4 sizes away, and the paper ends well before, so both
        // can be skipped.
        if (far > 4) continue;
        colour =
            Lit(colour, lamplight, lantern.light * (0.5f * Bell(far / 0.75f) + 0.15f * Bell(far / 1.6f)));
        // Painted after the glow, so that the lantern's own light doesn't wash out its frame.
        const Color paper = Paper(at);
        colour = Mix(colour, paper * (0.4f + 0.6f * lantern.light), paper.a);
    }
    return Mix(colour, Rgb(0x0e1026), Reeds(place));
}
