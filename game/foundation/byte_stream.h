#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/little_endian.h"
#include "engine/base/math.h"
#include "game/foundation/prelude.h"

// Every saved form is written and read with these two: a header, then values one after the other,
// little-endian and without gaps. A class whose reader mirrors its writer says its form once:
//
//     template <class Stream> void Serialise(Stream& s) { s.Value(step, volume, name, slots); }
//
// and `writer.Value(thing)` and `reader.Value(thing)` both follow it. Where the two differ, ask
// `Stream::reading`.
namespace mirelane {

using Bytes = std::vector<std::uint8_t>;

/// What goes into a stream as its own bytes.
template <class T>
concept PlainValue = (std::is_arithmetic_v<T> && sizeof(T) >= 4) || std::same_as<T, Vector2> ||
                     std::same_as<T, Vector3> || std::same_as<T, Vector4> || std::same_as<T, Quaternion> ||
                     std::same_as<T, Color> || std::same_as<T, Rect>;

class ByteStream {
public:
    std::int32_t header = 0;
    /// Too little room raises an error; otherwise the operation answers false.
    bool strict = true;

    std::size_t Position() const { return position; }
    /// What lies before the position, header included.
    virtual std::span<const std::uint8_t> Passed() const = 0;
    bool ContentEquals(const ByteStream& other) const;

    /// Takes these bytes for its own, and goes to the position, or as near to it as they reach.
    virtual void CopyFrom(std::span<const std::uint8_t> bytes, std::ptrdiff_t position) = 0;
    /// Takes over the other's bytes, position and strictness.
    void CopyFromStream(const ByteStream& other);
    /// Puts all bytes at the front of the target, which grows where it must; answers the position.
    std::size_t CopyTo(Bytes& target) const;

protected:
    explicit ByteStream(bool strict) : strict(strict) {}
    ~ByteStream() = default;

    /// Also those behind the position, where they mean something.
    virtual std::span<const std::uint8_t> Content() const { return Passed(); }

    bool OnOverflow(std::size_t count, std::size_t length);

    std::size_t position = 0;
    std::size_t overflows = 0;
};

class ByteStreamWriter final : public ByteStream {
public:
    static constexpr bool reading = false;

    /// Takes up to `limit` bytes; the memory grows with what is written.
    explicit ByteStreamWriter(std::size_t limit, std::int32_t header = 0, bool strict = true);

    /// Begins again behind the header.
    bool Rewind();
    /// What was written, header included.
    std::span<const std::uint8_t> Written() const { return {data.data(), position}; }
    std::span<const std::uint8_t> Passed() const override { return Written(); }
    /// Takes over what another stream had written, header included, to write on behind it or from `from` on.
    void CopyFrom(std::span<const std::uint8_t> written, std::ptrdiff_t from = PTRDIFF_MAX) override;

    bool WriteBool(bool value) { return Put(std::int32_t{value}); }
    bool WriteInt32(std::int32_t value) { return Put(value); }
    bool WriteUInt32(std::uint32_t value) { return Put(value); }
    bool WriteInt64(std::int64_t value) { return Put(value); }
    bool WriteUInt64(std::uint64_t value) { return Put(value); }
    bool WriteFloat(float value) { return Put(value); }
    bool WriteDouble(double value) { return Put(value); }
    bool WriteVector2(Vector2 value) { return Put(value); }
    bool WriteVector3(Vector3 value) { return Put(value); }
    bool WriteVector4(Vector4 value) { return Put(value); }
    bool WriteQuaternion(Quaternion value) { return Put(value); }
    bool WriteColor(Color value) { return Put(value); }
    /// The text and a 0 byte; a text that holds a 0 itself ends there.
    bool WriteString(std::string_view text);
    /// The length and the bytes.
    bool WriteBytes(std::span<const std::uint8_t> bytes);
    /// The same for some of them; a range that they don't have raises an IndexError.
    bool WriteBytesRange(std::span<const std::uint8_t> bytes, std::size_t offset, std::size_t count);
    /// The bytes alone. This raises the limit where it must.
    void AppendBytes(std::span<const std::uint8_t> bytes);

    /// Writes the values in turn; false when something found no room. A list goes with its length before it,
    /// an array without, an enumeration as an int32.
    template <class... T>
    bool Value(const T&... values) {
        const std::size_t before = overflows;
        (One(values), ...);
        return overflows == before;
    }

private:
    template <PlainValue T>
    bool Put(const T& value) {
        if (data.size() - position < sizeof(T) && !MakeRoom(sizeof(T))) return false;
        StoreLE(data.data() + position, value);
        position += sizeof(T);
        return true;
    }
    bool MakeRoom(std::size_t count);
    void Copy(const void* bytes, std::size_t count);

    void One(const std::string& text) { WriteString(text); }
    void One(const Bytes& bytes) { WriteBytes(bytes); }
    template <class T>
    void One(const std::vector<T>& list) {
        WriteInt32(static_cast<std::int32_t>(list.size()));
        for (const T& item : list) One(item);
    }
    template <class T, std::size_t size>
    void One(const std::array<T, size>& list) {
        for (const T& item : list) One(item);
    }
    template <class T>
    void One(const T& value) {
        if constexpr (std::same_as<T, bool> || std::is_enum_v<T>) {
            WriteInt32(static_cast<std::int32_t>(value));
        } else if constexpr (PlainValue<T>) {
            Put(value);
        } else {
            const_cast<T&>(value).Serialise(*this);  // one function for both ways; this way it only reads
        }
    }

    Bytes data;  // what lies behind the position is left over and means nothing
    std::size_t limit;
};

class ByteStreamReader final : public ByteStream {
public:
    static constexpr bool reading = true;

    /// Reads in place: the bytes must outlive the reader.
    explicit ByteStreamReader(std::span<const std::uint8_t> bytes, bool strict = true);

    /// Begins again behind the header.
    bool Rewind();
    std::span<const std::uint8_t> Passed() const override { return data.first(data.size() - Remaining()); }
    /// From then on it reads a copy of its own.
    void CopyFrom(std::span<const std::uint8_t> bytes, std::ptrdiff_t from) override;
    /// Goes back to an earlier position; any other is ignored.
    void SeekBack(std::size_t to) {
        if (to < position) position = to;
    }
    std::size_t Remaining() const { return position < data.size() ? data.size() - position : 0; }

    // What the data cannot supply reads as 0, identity or opaque white.
    bool ReadBool(bool& value);
    bool ReadInt32(std::int32_t& value) { return Take(value); }
    bool ReadUInt32(std::uint32_t& value) { return Take(value); }
    bool ReadInt64(std::int64_t& value) { return Take(value); }
    bool ReadUInt64(std::uint64_t& value) { return Take(value); }
    bool ReadFloat(float& value) { return Take(value); }
    bool ReadDouble(double& value) { return Take(value); }
    bool ReadVector2(Vector2& value) { return Take(value); }
    bool ReadVector3(Vector3& value) { return Take(value); }
    bool ReadVector4(Vector4& value) { return Take(value); }
    bool ReadQuaternion(Quaternion& value) { return Take(value); }
    bool ReadColor(Color& value) { return Take(value); }
    /// Up to the next 0 byte, or to the end.
    bool ReadString(std::string& text);
    /// An empty block leaves the target as it was.
    bool ReadBytes(Bytes& bytes);
    /// An int32 that says how many things follow, of at least `size` bytes each. Never negative, never more
    /// than can be there.
    bool ReadCount(std::int32_t& count, std::size_t size = 1);

    /// Reads what the writer's Value wrote; false when something was missing.
    template <class... T>
    bool Value(T&... values) {
        const std::size_t before = overflows;
        (One(values), ...);
        return overflows == before;
    }
    /// The next value, of the type asked for.
    template <class T>
    T Read() {
        T value{};
        One(value);
        return value;
    }

private:
    std::span<const std::uint8_t> Content() const override { return data; }

    template <PlainValue T>
    bool Take(T& value) {
        if (Remaining() < sizeof(T)) {
            value = T{};
            return OnOverflow(sizeof(T), data.size());
        }
        value = LoadLE<T>(data.data() + position);
        position += sizeof(T);
        return true;
    }

    void One(std::string& text) { ReadString(text); }
    void One(Bytes& bytes) { ReadBytes(bytes); }
    template <class T>
    void One(std::vector<T>& list) {
        std::int32_t count;
        ReadCount(count);
        list.clear();
        while (count-- > 0) One(list.emplace_back());
    }
    template <class T, std::size_t size>
    void One(std::array<T, size>& list) {
        for (T& item : list) One(item);
    }
    template <class T>
    void One(T& value) {
        if constexpr (std::same_as<T, bool>) {
            ReadBool(value);
        } else if constexpr (std::is_enum_v<T>) {
            value = static_cast<T>(Read<std::int32_t>());
        } else if constexpr (PlainValue<T>) {
            Take(value);
        } else {
            value.Serialise(*this);
        }
    }

    std::span<const std::uint8_t> data;
    std::shared_ptr<const Bytes> copy;  // what `data` shows after CopyFrom
};

}  // namespace mirelane
