/*
 * Checks a bounds-checked reader over one 12-byte buffer, first with reads that fit and then with
 * reads, seeks and parts that reach outside it and must throw.
 */
#include "engine/base/byte_reader.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/base/errors.h"

namespace engine {
namespace {

constexpr std::array<std::uint8_t, 12> file{2, 0, 0, 0, 'a', 'b', 0, 'c', 0xFF, 0xFF, 0xFF, 0xFF};

TEST(ByteReader, ReadsInOrder) {
    ByteReader reader(file, "intro.bin");
    // A count of 2 with 4 bytes each needs 8, exactly what is left after the count itself; with 5
    // bytes each it would need 10.
    EXPECT_EQ(reader.ReadCount(4), 2u);
    EXPECT_EQ(reader.ReadText(), "ab");
    EXPECT_EQ(reader.Read<std::uint8_t>(), 'c');
    EXPECT_EQ(reader.Read<std::int32_t>(), -1);
    EXPECT_EQ(reader.Remaining(), 0u);
    EXPECT_EQ(reader.ReadText(), "");

    ByteReader part = reader.Part(7, 1);
    EXPECT_EQ(part.ReadText(), "c");  // no 0 byte before the end
    EXPECT_EQ(part.Remaining(), 0u);
}

TEST(ByteReader, WhatLiesOutsideIsAnError) {
    ByteReader reader(file, "intro.bin");
    EXPECT_THROW(reader.ReadCount(5), FormatError);
    reader.Seek(8);
    EXPECT_THROW(reader.ReadCount(1), FormatError);
    reader.Seek(9);
    EXPECT_THROW(reader.Read<std::int32_t>(), FormatError);
    EXPECT_THROW(reader.ReadBytes(UINT64_MAX), FormatError);
    EXPECT_THROW(reader.Seek(-1), FormatError);
    EXPECT_THROW(reader.Seek(13), FormatError);
    EXPECT_THROW(reader.Part(4, 9), FormatError);
    EXPECT_THROW(reader.Part(4, -1), FormatError);
    // Position 9 in the message shows that the failed calls above left the reader where it was.
    try {
        reader.ReadBytes(4);
        FAIL();
    } catch (const FormatError& error) {
        EXPECT_STREQ(error.what(), "intro.bin: no 4 bytes at 9 of 12");
    }
}

}  // namespace
}  // namespace engine
