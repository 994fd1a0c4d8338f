#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "game/foundation/byte_stream.h"

/// Single values in plain byte arrays, laid out as in a byte stream. To read a whole file, use a ByteReader.
namespace mirelane::ByteConvert {

/// An offset outside of the bytes raises an IndexError, too few bytes behind it an ArgumentError.
template <PlainValue T>
T To(std::span<const std::uint8_t> bytes, std::ptrdiff_t offset) {
    const std::uint8_t& first = At(bytes, offset);
    if (bytes.size() - static_cast<std::size_t>(offset) < sizeof(T))
        throw ArgumentError("too few bytes for a value");
    return LoadLE<T>(&first);
}

template <PlainValue T>
Bytes GetBytes(const T& value) {
    Bytes bytes(sizeof(T));
    StoreLE(bytes.data(), value);
    return bytes;
}

/// The text up to the next 0 byte, or to the end.
inline std::string_view ReadCString(std::span<const std::uint8_t> bytes, std::size_t start) {
    const std::string_view all(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    const std::string_view rest = all.substr(std::min(start, all.size()));
    return rest.substr(0, rest.find('\0'));
}

}  // namespace mirelane::ByteConvert
