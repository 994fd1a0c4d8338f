#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/little_endian.h"

namespace engine {

/// Reads a file's bytes in place and believes none of its numbers: whatever reaches outside of the bytes
/// raises a FormatError that names the file.
class ByteReader {
public:
    ByteReader(std::span<const std::uint8_t> bytes, std::string_view name) : bytes(bytes), name(name) {}

    template <class T>
    T Read() {
        Need(sizeof(T));
        const T value = LoadLE<T>(bytes.data() + position);
        position += sizeof(T);
        return value;
    }
    std::span<const std::uint8_t> ReadBytes(std::uint64_t count) {
        Need(count);
        position += count;
        return bytes.subspan(position - count, count);
    }
    /// Up to the next 0 byte, which is passed over, or to the end.
    std::string_view ReadText();
    /// An int32 that counts things of `elementSize` bytes each; all of them must still be there.
    std::size_t ReadCount(std::size_t elementSize);

    std::size_t Position() const { return position; }
    std::size_t Remaining() const { return bytes.size() - position; }
    /// Offsets may come straight from the file: a negative one lies outside, too.
    void Seek(std::int64_t offset);
    /// A reader of its own for a part of the bytes.
    ByteReader Part(std::int64_t offset, std::int64_t size) const;

    /// Raises a FormatError "name: what".
    [[noreturn]] void Fail(std::string_view what) const;

private:
    void Need(std::uint64_t count) const {
        if (count > Remaining()) FailShort(count);
    }
    [[noreturn]] void FailShort(std::uint64_t count) const;

    std::span<const std::uint8_t> bytes;
    std::size_t position = 0;
    std::string name;
};

}  // namespace engine
