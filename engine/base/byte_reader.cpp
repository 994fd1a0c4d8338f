/*
 * Reads texts and counts and moves about within a file's bytes. Remaining() subtracts without a
 * sign, so `position` must never pass the end.
 */
#include "engine/base/byte_reader.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {

std::string_view ByteReader::ReadText() {
    // The result points into the bytes. "ab", 0, "c" gives "ab" and moves on by 3; "ab" without a
    // 0 moves by 2, just to the end.
    const std::string_view rest(reinterpret_cast<const char*>(bytes.data()) + position, Remaining());
    const std::string_view text = rest.substr(0, rest.find('\0'));
    position += std::min(text.size() + 1, rest.size());
    return text;
}

std::size_t ByteReader::ReadCount(std::size_t elementSize) {
    const auto count = Read<std::int32_t>();
    // The count is already read, hence the 4 bytes back.
    if (count < 0) Fail("a count of " + std::to_string(count) + " at " + std::to_string(position - 4));
    Need(static_cast<std::uint64_t>(count) * elementSize);
    return static_cast<std::size_t>(count);
}

void ByteReader::Seek(std::int64_t offset) {
    // The end itself is allowed.
    if (offset < 0 || static_cast<std::uint64_t>(offset) > bytes.size())
        Fail("offset " + std::to_string(offset) + " lies outside of " + std::to_string(bytes.size()) +
             " bytes");
    position = static_cast<std::size_t>(offset);
}

ByteReader ByteReader::Part(std::int64_t offset, std::int64_t size) const {
    ByteReader part = *this;
    part.Seek(offset);
    // A negative size turns into a huge unsigned one, which ReadBytes refuses.
    part.bytes = part.ReadBytes(static_cast<std::uint64_t>(size));
    part.position = 0;
    return part;
}

void ByteReader::Fail(std::string_view what) const { throw FormatError(name + ": " + std::string(what)); }

void ByteReader::FailShort(std::uint64_t count) const {
    Fail("no " + std::to_string(count) + " bytes at " + std::to_string(position) + " of " +
         std::to_string(bytes.size()));
}

}  // namespace engine
