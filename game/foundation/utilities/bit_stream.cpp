/*
 * Moves bit fields one bit at a time between a number and the byte span. Reads and writes share
 * one position, from which Byte picks the byte and Shift the bit in it.
 */
#include "game/foundation/utilities/bit_stream.h"

#include "game/foundation/prelude.h"

namespace mirelane {

std::uint8_t& BitStream::Byte() { return At(data, start + position / 8); }

std::uint32_t BitStream::ReadBits(int count) {
    std::uint32_t value = 0;
    for (; count > 0; --count, ++position) {
        if (Remaining() <= 0) return 0;
        value = value << 1 | (Byte() >> Shift() & 1);
    }
    return value;
}

void BitStream::WriteBits(std::uint32_t value, int count) {
    for (; count > 0 && Remaining() > 0; ++position) {
        const auto bit = static_cast<std::uint8_t>(1 << Shift());
        // The highest wanted bit goes first: 5 with a count of 3 writes 1, 0, 1.
        const bool set = value >> (--count % 32) & 1;
        Byte() = static_cast<std::uint8_t>(set ? Byte() | bit : Byte() & ~bit);
    }
}

}  // namespace mirelane
