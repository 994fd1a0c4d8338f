#pragma once

#include <array>
#include <cmath>
#include <cstdint>

#include "engine/base/numbers.h"

// Vectors, rotations, colours and matrices. x runs right, y up, z away from the viewer; angles are degrees.
namespace engine {

inline constexpr float pi = 3.14159265358979f;
inline constexpr float radiansPerDegree = pi / 180.0f;

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vector2&) const = default;
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }

    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    constexpr Vector3& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vector3&) const = default;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    constexpr Vector4 operator+(Vector4 o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    constexpr Vector4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
    constexpr bool operator==(const Vector4&) const = default;
};

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class V>
float Length(V v) {
    return std::sqrt(Dot(v, v));
}
/// Whether two vectors are the same for the game: closer than a hundred-thousandth.
template <class V>
constexpr bool Same(V a, V b) {
    return Dot(a - b, a - b) < 1e-10f;
}
/// A vector that is next to nothing has no direction and gives zero.
template <class V>
V Normalised(V v) {
    const float length = Length(v);
    return length > 1e-5f ? v / length : V{};
}
template <class V>
constexpr V Lerp(V a, V b, float t) {
    return a + (b - a) * Clamp01(t);
}
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
};

/// A colour as vertices and pixels hold it.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr bool operator==(const Color32&) const = default;
    /// Fractions of a step are cut off.
    static constexpr Color32 From(Color c) { return {Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a)}; }
    constexpr operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }

private:
    static constexpr std::uint8_t Byte(float f) { return static_cast<std::uint8_t>(Clamp01(f) * 255.0f); }
};

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quaternion operator*(Quaternion o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
                w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vector3 operator*(Vector3 v) const {
        const Vector3 u{x, y, z};
        const Vector3 t = Cross(u, v) * 2.0f;
        return v + t * w + Cross(u, t);
    }
    constexpr bool operator==(const Quaternion&) const = default;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    /// Turns about z first, then x, then y.
    static Quaternion FromAngles(Vector3 degrees);
    /// The same three angles, each from 0 up to 360.
    Vector3 Angles() const;

    static Quaternion AboutAxis(Vector3 axis, float degrees);
    /// Turns +z towards `direction` and +y as near to `up` as it goes; no direction, no rotation.
    static Quaternion Towards(Vector3 direction, Vector3 up = {0, 1, 0});
    /// The shortest turn from one direction onto another; opposite ones turn about z.
    static Quaternion Between(Vector3 from, Vector3 to);
    /// Along the shorter way; `t` from 0 to 1.
    static Quaternion Slerp(Quaternion a, Quaternion b, float t);
};

/// Lower left corner and size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    constexpr bool operator==(const Rect&) const = default;
};

/// Columns of four, as the graphics card wants them.
struct Matrix4 {
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    constexpr float& At(int row, int column) { return m[static_cast<std::size_t>(column * 4 + row)]; }
    constexpr float At(int row, int column) const { return m[static_cast<std::size_t>(column * 4 + row)]; }

    Matrix4 operator*(const Matrix4& o) const;
    constexpr Vector3 Point(Vector3 p) const {
        return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
                m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
    }
    /// With the division by the fourth component: what a camera's projection needs.
    Vector3 Project(Vector3 p) const;
    constexpr bool operator==(const Matrix4&) const = default;

    static Matrix4 Of(Vector3 position, Quaternion rotation, Vector3 scale);
    /// Undoes `Of`; an axis scaled to 0 comes out as 0, never as not-a-number.
    static Matrix4 InverseOf(Vector3 position, Quaternion rotation, Vector3 scale);
};

}  // namespace engine
