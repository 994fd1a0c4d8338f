/*
 * Pins down the layout that the stream writer produces, its size limit, and what the reader does
 * with short or lying data. A stream starts with a four-byte header, which the reader skips before
 * the first value. Most tests pass Written straight to a reader, so both sides must agree on order
 * and width; a strict stream throws where a lenient one answers false.
 */
#include <utility>

#include "game/foundation/byte_stream.h"

#include <gmock/gmock.h>

namespace mirelane {
namespace {

using testing::ElementsAre;

// The header 7 takes four bytes, low byte first, and so does the bool; the text ends with a 0
// byte, and a block starts with its four-byte length. That makes 4 + 4 + 4 + 6 + 4 = 22 bytes.
TEST(ByteStream, WritesWithoutGaps) {
    ByteStreamWriter writer(100, 7);
    writer.WriteBool(true);
    writer.WriteString("aé");
    writer.WriteBytes(Bytes{9, 8});
    writer.WriteBytes({});
    EXPECT_THAT(writer.Written(),
                ElementsAre(7, 0, 0, 0, 1, 0, 0, 0, 'a', 0xC3, 0xA9, 0, 2, 0, 0, 0, 9, 8, 0, 0, 0, 0));
}

struct Track {
    enum class Step { Idle, Playing };

    Step step = Step::Idle;
    bool loop = false;
    std::string name;
    std::vector<std::string> cues;
    std::array<float, 2> levels{};
    Color tint;
    Bytes data;

    // Serves writer and reader alike, so the order of this list is the stored order; moving a
    // member changes the form for both.
    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(step, loop, name, cues, levels, tint, data);
    }
    bool operator==(const Track&) const = default;
};

TEST(ByteStream, OneFunctionWritesAndReads) {
    const std::vector<Track> tracks{
        {Track::Step::Playing, true, "rain", {"in", "", "out"}, {0.5f, 2}, {1, 0, 0, 1}, {3}}, {}};
    ByteStreamWriter writer(1000);
    EXPECT_TRUE(writer.Value(tracks));
    EXPECT_TRUE(writer.Value(std::int64_t{-5}));

    ByteStreamReader reader(writer.Written());
    // Starts with five elements to show that reading two tracks also shrinks the list.
    std::vector<Track> read(5);
    EXPECT_TRUE(reader.Value(read));
    EXPECT_EQ(read, tracks);
    EXPECT_EQ(reader.Read<std::int64_t>(), -5);
    EXPECT_EQ(reader.Remaining(), 0u);
}

TEST(ByteStream, WhatDoesNotFitRaisesAnErrorOrAnswersFalse) {
    ByteStreamWriter strict(10, 0);
    strict.WriteInt32(1);
    EXPECT_THROW(strict.WriteInt32(2), Error);
    // Three bytes cannot hold even the header.
    EXPECT_THROW(ByteStreamWriter(3), Error);

    // The header leaves 6 of 10 bytes. "sixsix" needs 7 with its closing 0 and is refused without
    // moving the position, so "fives", which needs 6, still fits exactly.
    ByteStreamWriter lenient(10, 0, false);
    EXPECT_FALSE(lenient.WriteString("sixsix"));
    EXPECT_TRUE(lenient.WriteString("fives"));
    EXPECT_FALSE(lenient.WriteString(""));
    EXPECT_FALSE(lenient.Value(Track{}));
    EXPECT_EQ(lenient.Position(), 10u);
}

TEST(ByteStream, MissingDataReadsAsPlainValues) {
    const Bytes bytes{1, 0, 0, 0, 'a', 'b'};
    // After the header two bytes remain, too few for a colour, a rotation or a number. The failed
    // reads set their defaults but consume nothing, which is why the text "ab" can still be read
    // afterwards.
    ByteStreamReader reader(bytes, false);
    Color colour{0, 0, 0, 0};
    Quaternion rotation{1, 1, 1, 1};
    std::int32_t number = 5;
    EXPECT_FALSE(reader.ReadColor(colour));
    EXPECT_FALSE(reader.ReadQuaternion(rotation));
    EXPECT_FALSE(reader.ReadInt32(number));
    EXPECT_EQ(colour, (Color{1, 1, 1, 1}));
    EXPECT_EQ(rotation, (Quaternion{0, 0, 0, 1}));
    EXPECT_EQ(number, 0);
    EXPECT_EQ(reader.Read<std::string>(), "ab");  // no 0 byte before the end
    EXPECT_EQ(reader.Read<std::string>(), "");
    EXPECT_FALSE(reader.ReadInt32(number));
    EXPECT_THROW(ByteStreamReader(Bytes{1, 2}), Error);
}

TEST(ByteStream, LengthsFromAFileAreNotBelieved) {
    // Four zero bytes follow the length, so 5 is the closest case: they would do for a block of 4
    // or for four empty texts, but not for a fifth.
    for (std::int32_t length : {INT32_MAX, 100, 5}) {
        ByteStreamWriter writer(100);
        writer.Value(length, 0);
        Bytes block{1};
        std::vector<std::string> texts;
        EXPECT_THROW(ByteStreamReader(writer.Written()).ReadBytes(block), Error);
        EXPECT_THROW(ByteStreamReader(writer.Written()).Value(texts), Error);
    }
    ByteStreamWriter writer(100);
    writer.WriteInt32(-5);
    ByteStreamReader reader(writer.Written());
    Bytes block{1};
    EXPECT_TRUE(reader.ReadBytes(block));
    EXPECT_THAT(block, ElementsAre(1));
    // Goes back over the length to read the same -5 as a list: a block keeps its old content on a
    // negative length, while a list is emptied.
    reader.SeekBack(4);
    std::vector<int> list{1};
    EXPECT_TRUE(reader.Value(list));
    EXPECT_TRUE(list.empty());
}

TEST(ByteStream, AZeroInATextDoesNotShiftWhatFollows) {
    ByteStreamWriter writer(100);
    // The writer has to stop at the inner zero. The reader ends a text there, so "cd" would
    // otherwise be taken for the start of the number.
    writer.WriteString(std::string_view("ab\0cd", 5));
    writer.WriteInt32(3);
    ByteStreamReader reader(writer.Written());
    EXPECT_EQ(reader.Read<std::string>(), "ab");
    EXPECT_EQ(reader.Read<std::int32_t>(), 3);
}

TEST(ByteStream, AWriterIsFilledAgainAndCopied) {
    ByteStreamWriter first(16, 3), second(1000, 3);
    first.WriteInt32(1);
    second.Value(std::string(500, 'x'));
    second.Rewind();
    second.WriteInt32(1);
    // Equality looks at the written bytes, not at the capacity or at what an earlier, longer
    // filling left behind the position.
    EXPECT_TRUE(first.ContentEquals(second));
    second.WriteInt32(2);
    EXPECT_FALSE(first.ContentEquals(second));
    first.WriteInt64(0);
    second.CopyFrom(first.Written());
    EXPECT_TRUE(second.ContentEquals(first));
    // The writer is full at 4 + 4 + 8 = 16 bytes; AppendBytes grows it beyond that limit and adds
    // no length.
    first.AppendBytes(Bytes{1, 2});
    EXPECT_EQ(first.Position(), 18u);
}

TEST(ByteStream, ACopyGoesOnWhereTheOtherStands) {
    ByteStreamWriter writer(64, 7), copy(4);
    writer.WriteBytesRange(Bytes{1, 2, 3}, 1, 2);
    copy.CopyFromStream(writer);
    EXPECT_TRUE(copy.ContentEquals(writer));
    Bytes bytes;
    EXPECT_EQ(copy.CopyTo(bytes), 10u);
    ByteStreamReader reader({}, false);
    // The exchanged bytes are a temporary that ends with this statement, so the reader must keep
    // its own. Position 4 is just behind the header, at the length of the block.
    reader.CopyFrom(std::exchange(bytes, {}), 4);
    EXPECT_EQ(reader.Read<Bytes>(), (Bytes{2, 3}));
}

}  // namespace
}  // namespace mirelane
