/*
 * Writes and reads the saved form over one shared idea of a position in a run of bytes. The writer
 * keeps its position within its data and its data within the limit, so the subtractions that
 * measure the room left can't wrap. The reader instead may stand past its end and relies on
 * Remaining to answer 0 there. Both report missing room through OnOverflow, which raises an error
 * or answers false.
 */
#include "game/foundation/byte_stream.h"

#include <algorithm>
#include <memory>

namespace mirelane {

// Counts even when it only answers false: Value compares the count before and after to learn
// whether one of its values failed.
bool ByteStream::OnOverflow(std::size_t count, std::size_t length) {
    ++overflows;
    if (!strict) return false;
    throw Error("byte stream at " + std::to_string(position) + ": no " + std::to_string(count) +
                " bytes left of " + std::to_string(length));
}

bool ByteStream::ContentEquals(const ByteStream& other) const {
    return position == other.position && std::ranges::equal(Passed(), other.Passed());
}

void ByteStream::CopyFromStream(const ByteStream& other) {
    CopyFrom(other.Content(), static_cast<std::ptrdiff_t>(other.position));
    strict = other.strict;
}

std::size_t ByteStream::CopyTo(Bytes& target) const {
    const auto content = Content();
    // The target never shrinks, so bytes it had beyond the content stay as they were.
    target.resize(std::max(target.size(), content.size()));
    std::ranges::copy(content, target.begin());
    return position;
}

ByteStreamWriter::ByteStreamWriter(std::size_t limit, std::int32_t header, bool strict)
    : ByteStream(strict), limit(limit) {
    // The header must be set before Rewind, which writes it as the first four bytes.
    this->header = header;
    Rewind();
}

bool ByteStreamWriter::Rewind() {
    position = 0;
    return WriteInt32(header);
}

void ByteStreamWriter::CopyFrom(std::span<const std::uint8_t> written, std::ptrdiff_t from) {
    data = Bytes(written.begin(), written.end());
    limit = std::max(limit, data.size());
    // The default `from` is clamped to the end, which appends; 4 of 10 bytes overwrites from the
    // fifth on.
    position = static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(from, 0, std::ssize(data)));
}

bool ByteStreamWriter::WriteString(std::string_view text) {
    text = text.substr(0, text.find('\0'));
    // Equality fails too, since the closing 0 needs a byte: with 6 left, a text of 5 fits and one
    // of 6 doesn't.
    if (text.size() >= limit - position) return OnOverflow(text.size(), limit);
    Copy(text.data(), text.size());
    Copy("", 1);
    return true;
}

bool ByteStreamWriter::WriteBytes(std::span<const std::uint8_t> bytes) {
    if (!WriteInt32(static_cast<std::int32_t>(bytes.size()))) return false;
    if (bytes.size() > limit - position) return OnOverflow(bytes.size(), limit);
    Copy(bytes.data(), bytes.size());
    return true;
}

bool ByteStreamWriter::WriteBytesRange(std::span<const std::uint8_t> bytes, std::size_t offset,
                                       std::size_t count) {
    if (bytes.empty() || count == 0) return WriteInt32(0);
    // Compares with what is left behind the offset, because the sum of both could wrap. Of 10
    // bytes, offset 8 and count 3 fail, as 3 > 2.
    if (offset > bytes.size() || count > bytes.size() - offset) ThrowIndex(offset + count, bytes.size());
    return WriteBytes(bytes.subspan(offset, count));
}

void ByteStreamWriter::AppendBytes(std::span<const std::uint8_t> bytes) {
    // Raised first, so that MakeRoom can't refuse what Copy asks for.
    limit = std::max(limit, position + bytes.size());
    Copy(bytes.data(), bytes.size());
}

bool ByteStreamWriter::MakeRoom(std::size_t count) {
    if (count > limit - position) return OnOverflow(count, limit);
    // Doubles to keep reallocations few, from 256 up to the limit: small writes under a limit of
    // 1000 get 256, 512, then 1000.
    data.resize(std::min(limit, std::max({position + count, data.size() * 2, std::size_t{256}})));
    return true;
}

void ByteStreamWriter::Copy(const void* bytes, std::size_t count) {
    if (count == 0) return;
    // The answer isn't looked at, so callers must have held the count against the limit before.
    if (data.size() - position < count) MakeRoom(count);
    std::memcpy(data.data() + position, bytes, count);
    position += count;
}

ByteStreamReader::ByteStreamReader(std::span<const std::uint8_t> bytes, bool strict)
    : ByteStream(strict), data(bytes) {
    Rewind();
}

bool ByteStreamReader::Rewind() {
    position = 0;
    return Take(header);
}

void ByteStreamReader::CopyFrom(std::span<const std::uint8_t> bytes, std::ptrdiff_t from) {
    // The new copy is complete before the old one goes, so `bytes` may lie in the old one.
    copy = std::make_shared<const Bytes>(bytes.begin(), bytes.end());
    data = *copy;
    position = static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(from, 0, std::ssize(data)));
}

bool ByteStreamReader::ReadBool(bool& value) {
    std::int32_t number;
    const bool found = Take(number);
    value = number != 0;
    return found;
}

bool ByteStreamReader::ReadString(std::string& text) {
    const auto rest = data.last(Remaining());
    const auto end = std::ranges::find(rest, 0);
    text.assign(rest.begin(), end);
    // Steps over the 0 as well. Without one the position ends one past the data.
    position += text.size() + 1;
    return true;
}

bool ByteStreamReader::ReadBytes(Bytes& bytes) {
    std::int32_t count;
    if (!Take(count)) return false;
    if (count <= 0) return true;
    const auto size = static_cast<std::size_t>(count);
    if (size > Remaining()) return OnOverflow(size, data.size());
    const auto block = data.subspan(position, size);
    bytes.assign(block.begin(), block.end());
    position += size;
    return true;
}

bool ByteStreamReader::ReadCount(std::int32_t& count, std::size_t size) {
    if (!Take(count)) return false;
    count = std::max(count, 0);
    // With 20 bytes left and a size of 4, a count of 5 passes; 6 would need 24 and becomes 0, so
    // no caller loops over it.
    const std::size_t least = static_cast<std::size_t>(count) * size;
    if (least <= Remaining()) return true;
    count = 0;
    return OnOverflow(least, data.size());
}

}  // namespace mirelane
