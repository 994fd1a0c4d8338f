#pragma once

#include <cstdint>
#include <span>

namespace mirelane {

/// Bit fields in a byte array, the highest bit of each byte first.
class BitStream {
public:
    BitStream() = default;
    /// Bit 0 lies in byte `start`; `length` counts bits. A bit outside of the data raises an IndexError.
    BitStream(std::span<std::uint8_t> data, std::int64_t start, std::int64_t length)
        : data(data), start(start), length(length) {}
    /// Begins anew, with other data.
    void Init(std::span<std::uint8_t> bytes, std::int64_t firstByte, std::int64_t bits) {
        *this = {bytes, firstByte, bits};
    }

    /// Up to 32 bits, the first one highest. Where fewer are left it takes them and gives 0.
    std::uint32_t ReadBits(int count);
    std::uint32_t ReadBit() { return ReadBits(1); }
    std::uint32_t ReadByte() { return ReadBits(8); }
    std::uint32_t PeekBits(int count) const { return BitStream(*this).ReadBits(count); }
    /// As ReadBits gives them back; what doesn't fit is dropped.
    void WriteBits(std::uint32_t value, int count);

    void Rewind() { position = 0; }
    /// Back with a negative count, but not before the first bit.
    void Skip(std::int64_t count) { position = position + count < 0 ? 0 : position + count; }
    std::int64_t Remaining() const { return length - position; }
    bool IsAtEnd() const { return Remaining() <= 0; }

private:
    std::uint8_t& Byte();
    int Shift() const { return 7 - static_cast<int>(position % 8); }

    std::span<std::uint8_t> data;
    std::int64_t start = 0;
    std::int64_t length = 0;
    std::int64_t position = 0;
};

}  // namespace mirelane
