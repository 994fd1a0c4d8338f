/*
 * Compares easing equations, curves and paths of numbers with known results, without a scene or
 * frames. Equations are chosen by type and mode, curves by shape and mode or by a numeric id, and
 * all are asked for a value at a given time. Besides the shapes themselves, the cases pin down
 * what comes back for unknown types, modes and ids, where some calls return a plain value and
 * others throw.
 */
#include <gtest/gtest.h>

#include "game/animation/easing.h"
#include "game/animation/value_animation.h"

namespace mirelane {
namespace {

TEST(EaseFunction, EveryFormBeginsAndEndsWhereItShould) {
    for (int type = 0; type <= 12; ++type)
        for (const EaseMode mode : {EaseMode::In, EaseMode::Out, EaseMode::InOut}) {
            const auto ease = EaseFunction::Create(type, 5);
            // The arguments after the mode are time, start, end and duration, so time 0 must give
            // -3 and time 2 must give 7. This holds for overshooting types too.
            EXPECT_NEAR(ease->Evaluate(mode, 0, -3, 7, 2), -3, 1e-4f) << type;
            EXPECT_NEAR(ease->Evaluate(mode, 2, -3, 7, 2), 7, 1e-4f) << type;
        }
    EXPECT_FALSE(EaseFunction::Create(13, 0));
    EXPECT_FALSE(EaseFunction::Create(-1, 0));
    // A mode outside the enum gives 0, not the start value 5.
    EXPECT_EQ(EaseFunction{}.Evaluate(static_cast<EaseMode>(3), 1, 5, 6, 1), 0);
}

TEST(EaseFunction, KnownValues) {
    using enum EaseType;
    using enum EaseMode;
    // Out is In turned around, 1 - In(1 - t), so a pair at t = 0.5 adds up to 1: 0.234375 +
    // 0.765625 for Bounce. InOut runs each half at half size, as in 2 * 0.25 * 0.25 = 0.125 for
    // Quadratic.
    struct {
        EaseType type;
        EaseMode mode;
        float t, value;
    } const cases[] = {
        {Quadratic, InOut, 0.25f, 0.125f},
        {Smooth, In, 0.25f, 0.14644661f},
        {Sine, In, 0.5f, 0.29289322f},
        {Circular, In, 0.5f, 0.13397460f},
        {Exponential, In, 0.5f, 0.03125f},
        {Exponential, Out, 0.5f, 0.96875f},
        {Exponential, InOut, 0.75f, 0.984375f},
        {Bounce, Out, 0.5f, 0.765625f},
        {Bounce, Out, 0.8f, 0.94f},
        {Bounce, In, 0.5f, 0.234375f},
        {Back, In, 0.5f, -0.09376975f},
        {Back, Out, 0.5f, 1.09376975f},
        {Back, InOut, 0.75f, 1.10431194f},
        {Elastic, Out, 0.5f, 1.015625f},
        {Elastic, In, 0.5f, -0.015625f},
        {Bezier, InOut, 0.5f, 1.25f},
    };
    for (const auto& c : cases)
        EXPECT_NEAR((EaseFunction{c.type, 2}.Evaluate(c.mode, c.t, 0, 1, 1)), c.value, 2e-6f)
            << static_cast<int>(c.type) << " at " << c.t;
}

TEST(Easing, EachKind) {
    EXPECT_EQ(EaseValue::Create(2, 4, 13, static_cast<EaseMode>(7), 0).Evaluate(0.5f), 3);  // no equation
    // A known type with an unknown mode gives 0, while an unknown type above falls back to a
    // straight line whatever the mode.
    EXPECT_EQ(EaseValue::Create(2, 4, 2, static_cast<EaseMode>(7), 0).Evaluate(0.5f), 0);

    using Mode = CurveMode;
    using enum TweenValueKind;
    EXPECT_EQ(std::get<EaseCurve>(ValueAnimation::CreateCurve(10, 0, 0, 0, 0)).shape, CosineRise);
    EXPECT_THROW(EaseCurve::Create(SineHalfAlt, Mode::Lerp, 0, 0, 0), ArgumentError);
    // Motion takes a start, a speed and an acceleration: 1 + 2 * 0.5 + 4 * 0.25 / 2 = 2.5.
    EXPECT_EQ(EaseCurve::Create(Linear, Mode::Motion, 1, 2, 4).Evaluate(0.5f), 2.5f);
    // Rises to 2 until 0.2, holds, and falls from 0.8 on. At 0.1 and at 0.9 it is halfway, which
    // gives 1.
    const EaseCurve envelope = EaseCurve::Create(Linear, Mode::Envelope, 2, 0.2f, 0.8f);
    EXPECT_FLOAT_EQ(envelope.Evaluate(0.1f), 1);
    EXPECT_FLOAT_EQ(envelope.Evaluate(0.5f), 2);
    EXPECT_FLOAT_EQ(envelope.Evaluate(0.9f), 1);
    EXPECT_EQ(EaseCurve::Create(Linear, static_cast<Mode>(9), 6, 1, 1).Evaluate(0.7f), 6);

    EXPECT_EQ((PowerCurve{0, 1, 2}.Evaluate(0.5f)), 0.25f);
    // A negative exponent mirrors the curve: 1 - 0.5 * 0.5 = 0.75. An exponent of 0, like a Bezier
    // value of 0, means a straight line.
    EXPECT_EQ((PowerCurve{0, 1, -2}.Evaluate(0.5f)), 0.75f);
    EXPECT_EQ((PowerCurve{0, 1, 0}.Evaluate(0.5f)), 0.5f);
    EXPECT_EQ(BezierCurve::Create(0, 1, 0).Evaluate(0.5f), 0.5f);
    EXPECT_EQ(ValueAnimation::CreateCurve(37, 0, 0, 0, 0).index(), 0u);
}

TEST(Easing, EachCurveHasItsShape) {
    // By id, at a fifth of the time.
    constexpr std::array<float, AnimId::LastCurve + 1> expected{
        0,        0,        1,        0.2f,     0.8f,     0.4f,     0.6f,     0.30902f,
        0.58779f, 0.95106f, 0.09549f, 0.34549f, 0.58779f, 0.95106f, 0.95106f, 0.58779f,
        0.44721f, 0.66874f, 0.81777f, 0.90430f, 0.04f,    0.008f,   0.0016f};
    for (int id = 0; const float value : expected) {
        EXPECT_NEAR(Evaluate(ValueAnimation::CreateCurve(id, 0, 0, 1, 0), 0.2f), value, 1e-5f) << id;
        ++id;
    }
    // Where a whole sine is below 0, the ones that hop are not.
    EXPECT_NEAR(Evaluate(ValueAnimation::CreateCurve(9, 0, 0, 1, 0), 0.75f), -1, 1e-5f);
    EXPECT_NEAR(Evaluate(ValueAnimation::CreateCurve(13, 0, 0, 1, 0), 0.75f), 1, 1e-5f);
    // 0.25 * 2 + 0.5 * 9 + 0.25 * 4 = 6, with 9 as the control value. The power curve below gives
    // 2 + 8 * 0.125 = 3.
    EXPECT_FLOAT_EQ(Evaluate(ValueAnimation::CreateCurve(AnimId::Bezier, 0, 2, 4, 9), 0.5f), 6);
    EXPECT_FLOAT_EQ(Evaluate(ValueAnimation::CreateCurve(AnimId::Power, 0, 2, 10, 3), 0.5f), 3);
}

TEST(ValuePath, GoesThroughItsKeys) {
    EXPECT_FLOAT_EQ(ValuePath::Create({0, 10, 30}, SplineMode::Straight, 0).Evaluate(0.5f), 15);
    // With 0 as the last argument time is spread over the length of the way, so half of 30 is 15.
    // With 1 each stretch takes the same time, so 0.75 is the middle of the second stretch, 20.
    EXPECT_FLOAT_EQ(ValuePath::Create({0, 10, 30}, SplineMode::Straight, 1).Evaluate(0.25f), 5);
    EXPECT_FLOAT_EQ(ValuePath::Create({0, 10, 30}, SplineMode::Straight, 1).Evaluate(0.75f), 20);
    EXPECT_FLOAT_EQ(ValuePath::Create({10, 0}, SplineMode::Straight, 0).Evaluate(0.5f), 5);
    EXPECT_EQ(ValuePath::Create({5, 5}, SplineMode::Straight, 0).Evaluate(0.5f), 5);  // no way at all
    EXPECT_THROW(ValuePath::Create({0, 1}, SplineMode{1}, 0), KeyError);
    // A single key makes no path, and the result is 0 and not the key.
    EXPECT_EQ(ValuePath::Create({5}, SplineMode::Straight, 0).Evaluate(0.5f), 0);
}

}  // namespace
}  // namespace mirelane
