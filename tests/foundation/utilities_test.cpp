/*
 * Pins down the small helpers one at a time: the repeating button, saved arrays, path joining,
 * forgiving lookups, byte and bit access, Base64 and variants. Each test builds its own objects,
 * so none depends on another. The expected values are literals that fix byte order, rounding and,
 * for bad input, whether a helper throws or quietly gives a default. Code that changes one of them
 * changes saved data or what callers may pass.
 */
#include <gmock/gmock.h>
#include <sstream>

#include "game/foundation/utilities/base64_codec.h"
#include "game/foundation/utilities/bit_stream.h"
#include "game/foundation/utilities/button_hold_state.h"
#include "game/foundation/utilities/byte_convert.h"
#include "game/foundation/utilities/declarations.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/foundation/utilities/int_array_state.h"
#include "game/foundation/utilities/is_in_range.h"
#include "game/foundation/utilities/object_extensions.h"
#include "game/foundation/utilities/path_util.h"
#include "game/foundation/utilities/stream_value_extensions.h"
#include "game/foundation/utilities/text_slot_list.h"
#include "game/foundation/utilities/variant_value.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

// Each wait lasts one frame more than the division suggests: 0.5 / 0.125 is 4, yet the first
// repeat comes at frame 5, and 0.25 / 0.125 is 2, yet later ones are 3 apart. The times are exact
// binary fractions, so no rounding blurs the frame numbers.
TEST(ButtonHoldState, RepeatsWhileHeld) {
    ButtonHoldState button{.repeatInterval = 0.25f, .initialDelay = 0.5f};
    const auto presses = [&](int frames) {
        std::vector<int> found;
        for (int frame = 0; frame < frames; ++frame) {
            button.held = true;
            button.pressed = frame == 0;
            if (button.Update(0.125f)) found.push_back(frame);
        }
        return found;
    };
    EXPECT_THAT(presses(12), ElementsAre(0, 5, 8, 11));
    // One update with the button up ends the cycle, so the next press fires at once and waits the
    // whole initial delay again.
    button.held = false;
    EXPECT_FALSE(button.Update(0.125f));
    EXPECT_THAT(presses(6), ElementsAre(0, 5));
}

TEST(IntArrayState, SavesItsNumbersWithoutACount) {
    IntArrayState steps(2);
    steps[1] = 7;
    ByteStreamWriter writer(100);
    writer.Value(steps);
    EXPECT_EQ(writer.Position(), 12u);
    // The target gets its length of 2 before reading. Index 2 lies one past the end and throws;
    // the array does not grow.
    IntArrayState read(2);
    ByteStreamReader(writer.Written()).Value(read);
    EXPECT_EQ(read[1], 7);
    EXPECT_THROW(read[2], IndexError);
}

TEST(PathUtil, Combine) {
    // Backslashes turn into slashes and no slash is doubled at the joint. A second part that
    // starts at the root replaces the first.
    EXPECT_EQ(PathUtil::CombineAll({"/data/", "voice\\jp", "a.ogg"}), "/data/voice/jp/a.ogg");
    EXPECT_EQ(PathUtil::Combine("/data", "/other"), "/other");
}

TEST(IndexedObjectArray, GivesNothingOutside) {
    const std::vector<int> list{4, 5};
    EXPECT_EQ(IndexedObjectArray::GetAt(list, 1), 5);
    EXPECT_EQ(IndexedObjectArray::GetAt(list, 2), 0);
    EXPECT_EQ(IndexedObjectArray::GetAt(list, -1), 0);
}

TEST(TextSlotList, TakesAndGivesNothingOutside) {
    TextSlotList list;
    list.texts = {"a", "b"};
    list.SetText(1, "c");
    // Writing one past the end is dropped and does not append, which is why slot 2 still reads as
    // empty.
    list.SetText(2, "d");
    EXPECT_EQ(list.GetText(1), "c");
    EXPECT_EQ(list.GetText(2), "");
    EXPECT_EQ(list.GetText(-1), "");
    list.RaiseTop(3);
    // The top only rises: 1 after 3 leaves 3.
    list.RaiseTop(1);
    EXPECT_EQ(list.top, 3);
}

TEST(ByteConvert, ChecksItsPlace) {
    const Bytes bytes{1, 0, 0, 0x80, 'A', 'B', 0};
    // The lowest byte comes first, so 1, 0, 0, 0x80 is 0x80000001, or -2147483648 + 1.
    EXPECT_EQ(ByteConvert::ToInt32(bytes, 0), -2147483647);
    // Two kinds of failure: place 4 exists but has just three bytes from there on, while 7 and -1
    // are no places at all.
    EXPECT_THROW(ByteConvert::ToInt32(bytes, 4), ArgumentError);
    EXPECT_THROW(ByteConvert::ToInt32(bytes, 7), IndexError);
    EXPECT_THROW(ByteConvert::ToInt32(bytes, -1), IndexError);
    EXPECT_EQ(ByteConvert::ReadCString(bytes, 4), "AB");
    EXPECT_EQ(ByteConvert::ReadCString(bytes, 9), "");
    EXPECT_THAT(ByteConvert::GetBytesVector2({0, 1}), ElementsAre(0, 0, 0, 0, 0, 0, 0x80, 0x3F));
}

TEST(BitStream, HighestBitFirst) {
    Bytes bytes{0xFF, 0xA0, 0x0F};
    // Starts at byte 1 and covers 13 bits: 10100000 00001. The first three, 101, give 5; the ten
    // that remain hold a single 1 at their end, and peeking leaves them unread.
    BitStream bits(bytes, 1, 13);
    EXPECT_EQ(bits.ReadBits(3), 5u);
    EXPECT_EQ(bits.PeekBits(10), 1u);
    bits.Skip(5);
    EXPECT_EQ(bits.ReadBits(8), 0u);  // only five are left
    EXPECT_EQ(bits.Remaining(), 0);
    // Going back too far stops at the first bit of the range, so the write turns 101 into 110 and
    // 0xA0 into 0xC0, with the neighbouring bytes untouched.
    bits.Skip(-100);
    bits.WriteBits(0b110, 3);
    EXPECT_THAT(bytes, ElementsAre(0xFF, 0xC0, 0x0F));
    EXPECT_THROW(BitStream(bytes, 3, 8).ReadBits(1), IndexError);
}

TEST(Base64Codec, BothWays) {
    // Lengths of one, two and three bytes cover each padding. The zeros need an explicit length,
    // since a C string would end at the first, and the last case needs both + and /.
    const std::pair<const char*, std::string_view> cases[] = {{"", ""},
                                                              {"TQ==", "M"},
                                                              {"TWk=", "Mi"},
                                                              {"TWly", "Mir"},
                                                              {"AQAAAA==", std::string_view("\1\0\0\0", 4)},
                                                              {"+/8=", "\xFB\xFF"}};
    for (const auto& [text, bytes] : cases) {
        const auto write = [&](std::ostream& stream) { stream << bytes; };
        EXPECT_EQ(Base64Codec::ToBase64(write), text);
        std::string read;
        Base64Codec::FromBase64(
            text, [&](std::istream& stream) { read.assign(std::istreambuf_iterator(stream), {}); });
        EXPECT_EQ(read, bytes);
    }
    // Refused are missing or short padding, too much of it, data after it, and the minus sign of
    // the URL alphabet.
    for (const char* text : {"TQ", "TQ=", "T===", "TQ==TQ==", "T-k="})
        EXPECT_THROW(Base64Codec::FromBase64(text, [](std::istream&) {}), FormatError) << text;
}

TEST(VariantValue, ConvertsBetweenItsKinds) {
    VariantValue value(5);
    // Setting the kind directly keeps the stored number and changes how it is shown: at least
    // eight binary digits, and all 32 for -1.
    value.kind = VariantKind::Bits;
    EXPECT_EQ(value.ToText(), "00000101b");
    value = VariantValue(-1);
    value.kind = VariantKind::Bits;
    EXPECT_EQ(value.ToText(), std::string(32, '1') + "b");
    EXPECT_EQ(VariantValue(0xBEEFu).ToText(), "0000BEEF");
    // Fractions are cut towards zero, giving -2, whose 32-bit pattern is 0xFFFFFFFE.
    EXPECT_EQ(VariantValue(-2.5f).GetInt(), -2);
    EXPECT_EQ(VariantValue(-2.5f).GetWord(), 0xFFFFFFFEu);
    EXPECT_EQ(VariantValue("42").GetWord(), 42u);
    EXPECT_EQ(VariantValue("1,234.5").GetFloat(), 1234.5f);
    EXPECT_EQ(VariantValue("four").GetInt(), 0);
    value = VariantValue(2.75f);
    // Adding an integer makes the value an Int, so 2.75 and 3 end as 5 without a fraction.
    EXPECT_EQ(value.AddInt(3), 5);
    EXPECT_EQ(value.kind, VariantKind::Int);
}

TEST(StreamValueExtensions, BoundsAreStoredWithTheirWholeSize) {
    std::stringstream stream;
    StreamValueExtensions::WriteBounds(stream, {{1, 2, 3}, {0.5f, 1, 2}});
    EXPECT_EQ(StreamValueExtensions::ReadBounds(stream).extents, Vector3(0.5f, 1, 2));
    // The centre takes the first 12 bytes. What follows is the full size, twice the extents: 0.5,
    // 1, 2 is stored as 1, 2, 4. After that the stream is at its end, so another read throws.
    stream.seekg(12);
    EXPECT_EQ(StreamValueExtensions::ReadVector3(stream), Vector3(1, 2, 4));
    EXPECT_THROW(StreamValueExtensions::ReadVector2(stream), FormatError);
}

TEST(ObjectExtensions, AShuffleLosesNothing) {
    std::vector<int> list{1, 2, 3};
    ObjectExtensions::Resize(list, 4);
    ObjectExtensions::Shuffle(list, 50);
    EXPECT_THAT(list, testing::UnorderedElementsAre(0, 1, 2, 3));
}

TEST(Declarations, LeaveOutEmptyConstants) {
    const ConstantTableDescriptor table{{"title", "Mirelane"}, {"unused", ""}};
    EXPECT_THAT(table.names, ElementsAre("title"));
    EXPECT_THAT((EnumerationDescriptor{VariantKind::Word, VariantKind::Int}).values, ElementsAre(3, 0));
}

TEST(IsInRange, TakesBothBoundsIn) {
    EXPECT_TRUE(IsInRange(1, 1, 2) && IsInRange(2, 1, 2));
    // Bounds given the wrong way round contain nothing and are not swapped.
    EXPECT_FALSE(IsInRange(1, 2, 1));
}

TEST(VariantValue, ReadsAsEveryType) {
    VariantValue code(0x2A);
    code.SetKind(VariantKind::ShortCode);
    const std::pair<VariantValue, const char*> cases[] = {
        {42, "42"}, {code, "002Ah"}, {42u, "0000002A"}, {42.0f, "42"}, {std::string(" +42 "), " +42 "}};
    for (const auto& [original, text] : cases) {
        // It starts as a text so that CopyFrom has to replace the kind as well as the content.
        VariantValue value(std::string("before"));
        value.CopyFrom(original);
        EXPECT_EQ(value.ToText(), text);
        EXPECT_EQ(value.GetInt(), 42) << text;
        EXPECT_EQ(value.GetWord(), 42u) << text;
        // Comes last, since it changes the value that the checks above read.
        value.AddFloat(0.5f);
        EXPECT_EQ(value.GetFloat(), 42.5f) << text;
    }
}

TEST(BitStream, WritesMoreBitsThanAValueHas) {
    Bytes bytes(5);
    BitStream(bytes, 0, 40).WriteBits(0x81, 40);
    // Bit numbers wrap at 32: bits 39 to 32 repeat bits 7 to 0, so 0x81 shows up in the first byte
    // too.
    EXPECT_THAT(bytes, ElementsAre(0x81, 0, 0, 0, 0x81));
}

}  // namespace
}  // namespace mirelane
