#pragma once

#include <cstdint>
#include <span>

namespace mirelane {

/// Bit fields in a byte array, the highest bit of each byte first.
class BitStream {
public:
    /// Bit 0 lies in byte `start`; `length` counts bits. A bit outside of the data raises an IndexError.
    BitStream(std::span<std::uint8_t> data, std::int64_t start, std::int64_t length)
        : data(data), start(start), length(length) {}

    /// Up to 32 bits, the first one highest. Where fewer are left it takes them and gives 0.
    std::uint32_t ReadBits(int count);
    std::uint32_t PeekBits(int count) const { return BitStream(*this).ReadBits(count); }
    /// As ReadBits gives them back; what doesn't fit is dropped.
    void WriteBits(std::uint32_t value, int count);

    void Rewind() { position = 0; }
    /// Back with a negative count, but not before the first bit.
    void Skip(std::int64_t count) { position = position + count < 0 ? 0 : position + count; }
    std::int64_t Remaining() const { return length - position; }

private:
    std::uint8_t& Byte();
    int Shift() const { return 7 - static_cast<int>(position % 8); }

    std::span<std::uint8_t> data;
    std::int64_t start;
    std::int64_t length;
    std::int64_t position = 0;
};

}  // namespace mirelane
