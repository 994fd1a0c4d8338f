/*
 * Copies trivially copyable values to and from raw bytes with memcpy, so the address need not be
 * aligned for T. The caller vouches for sizeof(T) bytes behind the pointer; AppendLE makes that
 * room itself.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <type_traits>
#include <vector>

// Numbers in files and saved forms: little-endian and at any address.
namespace engine {

static_assert(std::endian::native == std::endian::little, "the bytes would have to be turned round");

template <class T>
requires std::is_trivially_copyable_v<T> T LoadLE(const std::uint8_t* from) {
    T value;
    std::memcpy(&value, from, sizeof(T));
    return value;
}

template <class T>
requires std::is_trivially_copyable_v<T>
void StoreLE(std::uint8_t* to, const T& value) { std::memcpy(to, &value, sizeof(T)); }

template <class T>
requires std::is_trivially_copyable_v<T>
void AppendLE(std::vector<std::uint8_t>& bytes, const T& value) {
    bytes.resize(bytes.size() + sizeof(T));
    // The vector has already grown here, so the value's place starts sizeof(T) before the new end.
    StoreLE(bytes.data() + bytes.size() - sizeof(T), value);
}

}  // namespace engine
