#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "game/foundation/byte_stream.h"

/// Single values in plain byte arrays, laid out as in a byte stream. To read a whole file, use a ByteReader.
namespace mirelane::ByteConvert {

/// An offset outside of the bytes raises an IndexError, too few bytes behind it an ArgumentError.
template <class T>
T To(std::span<const std::uint8_t> bytes, std::ptrdiff_t offset) {
    const std::uint8_t& first = At(bytes, offset);
    if (bytes.size() - static_cast<std::size_t>(offset) < sizeof(T))
        throw ArgumentError("too few bytes for a value");
    return LoadLE<T>(&first);
}

template <class T>
Bytes GetBytes(const T& value) {
    Bytes bytes(sizeof(T));
    StoreLE(bytes.data(), value);
    return bytes;
}

inline constexpr auto& ToInt16 = To<std::int16_t>;
inline constexpr auto& ToUInt16 = To<std::uint16_t>;
inline constexpr auto& ToInt32 = To<std::int32_t>;
inline constexpr auto& ToUInt32 = To<std::uint32_t>;
inline constexpr auto& ToInt64 = To<std::int64_t>;
inline constexpr auto& ToUInt64 = To<std::uint64_t>;
inline constexpr auto& ToSingle = To<float>;
inline constexpr auto& ToDouble = To<double>;
inline constexpr auto& ToColor = To<Color>;
inline constexpr auto& ToVector2 = To<Vector2>;
inline constexpr auto& ToVector3 = To<Vector3>;
inline constexpr auto& ToVector4 = To<Vector4>;
inline constexpr auto& ToQuaternion = To<Quaternion>;

inline constexpr auto& GetBytesInt16 = GetBytes<std::int16_t>;
inline constexpr auto& GetBytesUInt16 = GetBytes<std::uint16_t>;
inline constexpr auto& GetBytesInt32 = GetBytes<std::int32_t>;
inline constexpr auto& GetBytesUInt32 = GetBytes<std::uint32_t>;
inline constexpr auto& GetBytesInt64 = GetBytes<std::int64_t>;
inline constexpr auto& GetBytesUInt64 = GetBytes<std::uint64_t>;
inline constexpr auto& GetBytesFloat = GetBytes<float>;
inline constexpr auto& GetBytesDouble = GetBytes<double>;
inline constexpr auto& GetBytesColor = GetBytes<Color>;
inline constexpr auto& GetBytesVector2 = GetBytes<Vector2>;
inline constexpr auto& GetBytesVector3 = GetBytes<Vector3>;
inline constexpr auto& GetBytesVector4 = GetBytes<Vector4>;
inline constexpr auto& GetBytesQuaternion = GetBytes<Quaternion>;

/// Without a 0 byte behind them; none at all for an empty text.
inline std::optional<Bytes> GetBytesString(std::string_view text) {
    return text.empty() ? std::nullopt : std::optional(Bytes(text.begin(), text.end()));
}

/// The text up to the next 0 byte, or to the end.
inline std::string_view ReadCString(std::span<const std::uint8_t> bytes, std::size_t start) {
    const std::string_view all(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    const std::string_view rest = all.substr(std::min(start, all.size()));
    return rest.substr(0, rest.find('\0'));
}

}  // namespace mirelane::ByteConvert
