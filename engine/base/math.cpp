/*
 * Builds, blends and takes apart rotations, and turns position, rotation and scale into matrices.
 * In products of quaternions and of matrices alike, the right factor acts first. Towards and
 * Between pass their directions through Normalised, which makes anything next to nothing exactly
 * zero, and test for that zero before they go on. Towards then uses FromAxes, or Between when `up`
 * gives no sideways axis.
 */
#include "engine/base/math.h"

namespace engine {
namespace {

// fmod keeps the sign of its input: -450 leaves -90, which becomes 270.
float Wrapped(float degrees) {
    const float turned = std::fmod(degrees, 360.0f);
    return turned < 0 ? turned + 360.0f : turned;
}

// A rotation from its three axes, the columns of its matrix.
Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    // The trace is 4w² - 1, so a positive one means w is above a half and s = 4w is a good
    // divisor. Otherwise the largest diagonal entry picks the largest of x, y and z for that part,
    // which keeps s away from zero.
    const float trace = right.x + up.y + forward.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1.0f) * 2;
        return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    }
    if (right.x > up.y && right.x > forward.z) {
        const float s = std::sqrt(1.0f + right.x - up.y - forward.z) * 2;
        return {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
    }
    if (up.y > forward.z) {
        const float s = std::sqrt(1.0f + up.y - right.x - forward.z) * 2;
        return {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
    }
    const float s = std::sqrt(1.0f + forward.z - right.x - up.y) * 2;
    return {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
}

}  // namespace

Quaternion Quaternion::AboutAxis(Vector3 axis, float degrees) {
    // A quaternion holds half the angle: 90 degrees about y gives y and w of about 0.707 each.
    const float half = degrees * radiansPerDegree / 2;
    const Vector3 v = Normalised(axis) * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees) {
    return AboutAxis({0, 1, 0}, degrees.y) * AboutAxis({1, 0, 0}, degrees.x) *
           AboutAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const {
    // The turned +z axis has -sinX as its y, so this is the sine of the x angle.
    const float sinX = 2 * (w * x - y * z);
    Vector3 angles;
    if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: y and z turn about the same line
        angles = {std::copysign(90.0f, sinX), 2 * std::atan2(y, w) / radiansPerDegree, 0};
    } else {
        // A sine that rounding pushed past 1 went into the branch above, where asin is not needed;
        // here it would give not-a-number.
        angles = {std::asin(sinX) / radiansPerDegree,
                  std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) / radiansPerDegree,
                  std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) / radiansPerDegree};
    }
    return {Wrapped(angles.x), Wrapped(angles.y), Wrapped(angles.z)};
}

Quaternion Quaternion::Towards(Vector3 direction, Vector3 up) {
    const Vector3 forward = Normalised(direction);
    if (forward == Vector3{}) return {};
    const Vector3 right = Normalised(Cross(up, forward));
    // Zero when the direction runs along `up`, since the cross product of parallel vectors
    // vanishes.
    if (right == Vector3{}) return Between({0, 0, 1}, forward);
    return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::Between(Vector3 from, Vector3 to) {
    const Vector3 a = Normalised(from), b = Normalised(to);
    if (a == Vector3{} || b == Vector3{}) return {};
    const float cosine = Dot(a, b);
    // Nearly opposite directions would leave s close to 0 as a divisor below.
    if (cosine < -0.999999f) return {0, 0, 1, 0};
    const Vector3 axis = Cross(a, b);
    // As 1 + cosine is 2cos² of the half angle, s is twice the half angle's cosine. The axis has
    // the sine of the full angle as its length, and dividing by s leaves the sine of the half. At
    // a right angle s is 1.414 and w 0.707.
    const float s = std::sqrt((1 + cosine) * 2);
    return {axis.x / s, axis.y / s, axis.z / s, s / 2};
}

Quaternion Quaternion::Slerp(Quaternion a, Quaternion b, float t) {
    t = Clamp01(t);
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // A quaternion and its negative are the same rotation, so turning b's sign round takes the
    // shorter way.
    const float sign = cosine < 0 ? -1.0f : 1.0f;
    cosine *= sign;
    float fromA = 1 - t, fromB = t;
    // Close to each other, the two have a sine near 0 that cannot be divided by. The plain weights
    // serve instead, and the division by length at the end makes up for the lost length.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        fromA = std::sin(fromA * angle) / sine;
        fromB = std::sin(fromB * angle) / sine;
    }
    fromB *= sign;
    const Quaternion q{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                       a.w * fromA + b.w * fromB};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Matrix4 Matrix4::operator*(const Matrix4& o) const {
    Matrix4 product;
    for (std::size_t column = 0; column < 16; column += 4)
        for (std::size_t row = 0; row < 4; ++row)
            product.m[column + row] = m[row] * o.m[column] + m[4 + row] * o.m[column + 1] +
                                      m[8 + row] * o.m[column + 2] + m[12 + row] * o.m[column + 3];
    return product;
}

Vector3 Matrix4::Project(Vector3 p) const {
    const float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
    // Point leaves out the fourth component, so the division happens here; a w of 0 gives the zero
    // vector.
    return w == 0 ? Vector3{} : Point(p) / w;
}

Matrix4 Matrix4::Of(Vector3 position, Quaternion rotation, Vector3 scale) {
    const Vector3 x = rotation * Vector3{scale.x, 0, 0};
    const Vector3 y = rotation * Vector3{0, scale.y, 0};
    const Vector3 z = rotation * Vector3{0, 0, scale.z};
    // The scaled and turned axes are the first three columns and the position the last, so a point
    // is scaled, then rotated, then moved.
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4 Matrix4::InverseOf(Vector3 position, Quaternion rotation, Vector3 scale) {
    const auto inverse = [](float s) { return s == 0 ? 0 : 1 / s; };
    const Vector3 by{inverse(scale.x), inverse(scale.y), inverse(scale.z)};
    const Vector3 x = rotation * Vector3{1, 0, 0} * by.x;  // the rows of the inverse
    const Vector3 y = rotation * Vector3{0, 1, 0} * by.y;
    const Vector3 z = rotation * Vector3{0, 0, 1} * by.z;
    // The last column is the position measured along the inverse's rows, negated. With position x
    // = 10 and scale 2, the row is 0.5 and the offset -5, so 12 comes back as 1.
    return {{x.x, y.x, z.x, 0, x.y, y.y, z.y, 0, x.z, y.z, z.z, 0, -Dot(x, position), -Dot(y, position),
             -Dot(z, position), 1}};
}

}  // namespace engine
