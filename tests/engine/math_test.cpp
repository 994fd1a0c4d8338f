/*
 * Checks rotations and matrices by applying them to points and comparing the results within a
 * small tolerance. The cases include those where a plain formula breaks down: a zero direction,
 * opposite directions and a zero scale.
 */
#include <gtest/gtest.h>

#include "engine/base/math.h"

namespace engine {
namespace {

void ExpectNear(Vector3 a, Vector3 b, float by = 1e-3f) {
    EXPECT_NEAR(a.x, b.x, by);
    EXPECT_NEAR(a.y, b.y, by);
    EXPECT_NEAR(a.z, b.z, by);
}

TEST(Rotation, PositiveZTurnsCounterClockwise) {
    ExpectNear(Quaternion::FromAngles({0, 0, 90}) * Vector3{1, 0, 0}, {0, 1, 0});
}

TEST(Rotation, AnglesComeBack) {
    // Angles come back between 0 and 360, as with 350. At 90 about x the other two turn about the
    // same axis, so the expected answer puts the whole turn into y.
    for (Vector3 angles : {Vector3{10, 20, 30}, {0, 0, 350}, {80, 200, 5}, {300, 10, 270}, {90, 40, 0}})
        ExpectNear(Quaternion::FromAngles(angles).Angles(), angles, 0.05f);
}

TEST(Rotation, TowardsAndBetween) {
    ExpectNear(Quaternion::Towards({1, 0, 0}) * Vector3{0, 0, 1}, {1, 0, 0});
    ExpectNear(Quaternion::Towards({0, 3, 4}) * Vector3{0, 0, 1}, {0, 0.6f, 0.8f});
    ExpectNear(Quaternion::Towards({0, 5, 0}) * Vector3{0, 0, 1}, {0, 1, 0});
    EXPECT_EQ(Quaternion::Towards({}), Quaternion{});
    // Opposite directions have no cross product to serve as an axis, so one must be chosen.
    ExpectNear(Quaternion::Between({1, 0, 0}, {-2, 0, 0}) * Vector3{1, 0, 0}, {-1, 0, 0});
    ExpectNear(Quaternion::Between({1, 0, 0}, {0, 0, 3}) * Vector3{1, 0, 0}, {0, 0, 1});
}

TEST(Matrix, InverseUndoesAndKeepsAZeroScaleFinite) {
    const Vector3 position{3, -2, 7}, scale{2, 0.5f, 4};
    const auto rotation = Quaternion::FromAngles({20, 40, 60});
    const Vector3 point{1, 2, 3};
    const Vector3 there = Matrix4::Of(position, rotation, scale).Point(point);
    ExpectNear(Matrix4::InverseOf(position, rotation, scale).Point(there), point);
    // The flattened axis comes back as 0 instead of dividing by zero.
    ExpectNear(Matrix4::InverseOf({}, {}, {1, 0, 1}).Point({5, 6, 7}), {5, 0, 7});
}

}  // namespace
}  // namespace engine
