/*
 * Bends the share of time that has passed into the share of the way covered. ShapeOf splits an
 * ease's number into a curve and the end where it is slow, In computes the curve with a slow
 * start, and Eased mirrors or joins that for the other ends.
 */
#include "engine/motion/ease.h"

#include "engine/base/math.h"

namespace engine {
namespace {

enum class Family { Linear, Sine, Power, Back };

struct Shape {
    Family family;
    int power;
    int end;  // 0 slow at the start, 1 at the end, 2 at both
};

Shape ShapeOf(Ease ease) {
    const int number = static_cast<int>(ease);
    if (number >= 26 && number <= 28) return {Family::Back, 0, number - 26};
    // Numbers without a curve of their own run evenly.
    if (number < 2 || number > 16) return {Family::Linear, 0, 0};
    // The numbers from 2 to 16 come in threes, one for each `end`. OutCubic is 9: 7 % 3 gives end
    // 1, and 7 / 3 gives kind 2, hence power 3.
    const int end = (number - 2) % 3, kind = (number - 2) / 3;
    return kind == 0 ? Shape{Family::Sine, 0, end} : Shape{Family::Power, kind + 1, end};
}

float In(const Shape& shape, float t, float overshoot) {
    switch (shape.family) {
        case Family::Linear: return t;
        case Family::Sine: return 1 - std::cos(t * pi / 2);
        case Family::Back: return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Power: break;
    }
    float value = t;
    for (int i = 1; i < shape.power; ++i) value *= t;
    return value;
}

}  // namespace

float Eased(Ease ease, float part, float overshoot) {
    const Shape shape = ShapeOf(ease);
    if (shape.end == 0) return In(shape, part, overshoot);
    if (shape.end == 1) return 1 - In(shape, 1 - part, overshoot);
    if (shape.family == Family::Back) overshoot *= 1.525f;  // so that both ends show as much of it
    // Squared, 0.25 gives 0.5 * 0.5 / 2 = 0.125 and 0.75 gives 0.875.
    return part < 0.5f ? In(shape, part * 2, overshoot) / 2 : 1 - In(shape, 2 - part * 2, overshoot) / 2;
}

}  // namespace engine
