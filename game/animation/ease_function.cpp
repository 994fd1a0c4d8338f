/*
 * Computes the eased value between two ends. Evaluate turns the time into a share of the duration,
 * PartDone turns that into a share of the way, and the result is scaled to the ends. Bezier leaves
 * this path, since it needs the ends and its control value together.
 */
#include "game/animation/ease_function.h"

#include <array>
#include <cmath>

#include "engine/base/math.h"

namespace mirelane {
namespace {

using engine::pi;

// How much of the way is done when `u` of the time is over, with the slow end first. The other two forms
// follow: out is the same turned about, in-out is half of each.
using Shape = float (*)(float u);

template <int power>
float Power(float u) {
    if constexpr (power > 1) return u * Power<power - 1>(u);
    return u;
}

float Sine(float u) { return 1 - std::cos(u * pi / 2); }
float Circular(float u) { return 1 - std::sqrt(1 - u * u); }
// The power alone would give about 0.001 at 0, so the start is set to 0.
float Exponential(float u) { return u <= 0 ? 0 : std::pow(2.0f, 10 * (u - 1)); }

constexpr float overshoot = 1.750158f;
// Dips below 0 before it rises: at 0.5 it gives about -0.094, and it reaches 1 at the end.
float Back(float u) { return u * u * ((overshoot + 1) * u - overshoot); }
float BackInOut(float u) {
    constexpr float s = overshoot * 1.525f;
    return u * u * ((s + 1) * u - s);
}

// A sine wave that grows by powers of two and peaks at 1 just at the end. The ends are returned
// outright, as the wave isn't quite 0 at the start.
float Swing(float u, float period) {
    if (u <= 0 || u >= 1) return u <= 0 ? 0 : 1;
    return -std::pow(2.0f, 10 * (u - 1)) * std::sin((u - 1 - period / 4) * 2 * pi / period);
}
float Elastic(float u) { return Swing(u, 0.3f); }
float ElasticInOut(float u) { return Swing(u, 0.45f); }

// Parabolas over the time left. Seen forwards, they are three hops that peak at 1/64, 1/16 and
// 1/4, then a last stretch up to 1; they meet at 0.
float Bounce(float u) {
    constexpr float k = 7.5625f, hop = 1 / 2.75f;
    const float left = 1 - u;  // the ball falls at the end
    const auto arc = [left](float centre, float height) {
        return 1 - height - k * (left - centre) * (left - centre);
    };
    if (left < hop) return arc(0, 0);
    if (left < 2 * hop) return arc(1.5f * hop, 0.75f);
    if (left < 2.5f * hop) return arc(2.25f * hop, 0.9375f);
    return arc(2.625f * hop, 0.984375f);
}

struct Equation {
    Shape in, inOut;
};
// From Quadratic to Exponential
constexpr std::array<Equation, 10> equations{{{Power<2>, Power<2>},
                                              {Power<3>, Power<3>},
                                              {Power<4>, Power<4>},
                                              {Power<5>, Power<5>},
                                              {Sine, Sine},
                                              {Circular, Circular},
                                              {Elastic, ElasticInOut},
                                              {Bounce, Bounce},
                                              {Back, BackInOut},
                                              {Exponential, Exponential}}};

float PartDone(EaseType type, EaseMode mode, float u) {
    if (type == EaseType::Linear) return u;
    if (type == EaseType::Smooth) return 0.5f - 0.5f * std::cos(pi * u);
    // The table starts at Quadratic, which is number 2. Its order must be that of EaseType, and
    // Bezier must not get here.
    const Equation& equation = equations[static_cast<std::size_t>(type) - 2];
    if (mode == EaseMode::In) return equation.in(u);
    if (mode == EaseMode::Out) return 1 - equation.in(1 - u);
    // Quadratic gives 0.125 at a quarter of the time and 0.875 at three quarters; both halves meet
    // at 0.5.
    return u < 0.5f ? equation.inOut(2 * u) / 2 : 1 - equation.inOut(2 - 2 * u) / 2;
}

}  // namespace

std::optional<EaseFunction> EaseFunction::Create(std::int32_t type, float param) {
    if (type < 0 || type > static_cast<std::int32_t>(EaseType::Bezier)) return std::nullopt;
    return EaseFunction{static_cast<EaseType>(type), param};
}

float EaseFunction::Evaluate(EaseMode mode, float t, float from, float to, float duration) const {
    if (mode < EaseMode::In || mode > EaseMode::InOut) return 0;
    // The duration must not be 0. Nothing clamps the share here, and past 1 Circular would take
    // the root of a negative number.
    const float u = t / duration;
    if (type != EaseType::Bezier) return from + (to - from) * PartDone(type, mode, u);
    if (u <= 0 || u >= 1) return u <= 0 ? from : to;
    // The control value only pulls: from 0 to 10 with a control of 10, half the time gives 7.5.
    return (1 - u) * (1 - u) * from + 2 * (1 - u) * u * param + u * u * to;
}

}  // namespace mirelane
