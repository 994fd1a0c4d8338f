/*
 * Checks the checksum against known values, and that pieces and ranges agree with one pass over
 * the same bytes.
 */
#include "game/foundation/crc32.h"

#include <gtest/gtest.h>

#include <vector>

#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

TEST(Crc32, KnownValues) {
    EXPECT_EQ(Crc32::OfString(""), 0u);
    EXPECT_EQ(Crc32::OfString("123456789"), 0xCBF43926u);
}

TEST(Crc32, PiecesGiveTheSameAsTheWhole) {
    std::vector<std::uint8_t> bytes(1000);
    for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<std::uint8_t>(i * 7);
    Crc32 pieces;
    pieces.Update({bytes.data(), 13});
    pieces.Update({});
    EXPECT_EQ(pieces.Update({bytes.data() + 13, 987}), Crc32::OfBytes(bytes));
    // A range that runs past the end is cut there: from 500, just 500 of the 100000 bytes exist. A
    // negative start is refused instead.
    EXPECT_EQ(Crc32::OfRange(bytes, 500, 100000), Crc32::OfBytes({bytes.data() + 500, 500}));
    EXPECT_THROW(Crc32::OfRange(bytes, -1, 5), IndexError);
}

}  // namespace
}  // namespace mirelane
