#pragma once

#include <array>
#include <cstdint>
#include <istream>
#include <ostream>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// A box that lies along the axes.
struct Bounds {
    Vector3 center;
    Vector3 extents;  // half of its size
};

/// Values in the standard library's streams, laid out as in a byte stream.
namespace StreamValueExtensions {

/// A stream that ends too early raises a FormatError.
template <PlainValue T>
T Read(std::istream& stream) {
    std::array<std::uint8_t, sizeof(T)> bytes;
    if (!stream.read(reinterpret_cast<char*>(bytes.data()), sizeof(T)))
        throw FormatError("a stream ends inside a value");
    return LoadLE<T>(bytes.data());
}

template <PlainValue T>
void Write(std::ostream& stream, const T& value) {
    std::array<std::uint8_t, sizeof(T)> bytes;
    StoreLE(bytes.data(), value);
    stream.write(reinterpret_cast<const char*>(bytes.data()), sizeof(T));
}

inline constexpr auto& ReadVector2 = Read<Vector2>;
inline constexpr auto& ReadVector3 = Read<Vector3>;
inline constexpr auto& ReadVector4 = Read<Vector4>;
inline constexpr auto& ReadColor = Read<Color>;
inline constexpr auto& ReadQuaternion = Read<Quaternion>;
inline constexpr auto& ReadRect = Read<Rect>;

inline constexpr auto& WriteVector2 = Write<Vector2>;
inline constexpr auto& WriteVector3 = Write<Vector3>;
inline constexpr auto& WriteVector4 = Write<Vector4>;
inline constexpr auto& WriteColor = Write<Color>;
inline constexpr auto& WriteQuaternion = Write<Quaternion>;
inline constexpr auto& WriteRect = Write<Rect>;

// Bounds are stored with their whole size.
inline Bounds ReadBounds(std::istream& stream) { return {ReadVector3(stream), ReadVector3(stream) * 0.5f}; }
inline void WriteBounds(std::ostream& stream, const Bounds& bounds) {
    WriteVector3(stream, bounds.center);
    WriteVector3(stream, bounds.extents * 2.0f);
}

}  // namespace StreamValueExtensions

}  // namespace mirelane
