/*
 * Checks flags packed into 32-bit words, first alone, then in a bank with a name and behind a list
 * of names. Much of it concerns reading a saved form into an object that already has content: the
 * words that were stored replace their counterparts, and what the form does not cover stays. Sizes
 * in the form are checked against the words that really follow.
 */
#include "game/foundation/variables/flag_set.h"

#include <gmock/gmock.h>

#include "game/foundation/byte_stream.h"
#include "game/foundation/variables/flag_bank.h"
#include "game/foundation/variables/named_flag_set.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

// Carries a state through a stream into an object that may already be filled, and demands that the
// reader used up just what the writer wrote.
template <class T>
void Transfer(const T& from, T& to) {
    ByteStreamWriter writer(10000);
    writer.Value(from);
    ByteStreamReader reader(writer.Written());
    reader.Value(to);
    EXPECT_EQ(reader.Remaining(), 0u);
}

TEST(FlagSet, CountsFromTheHighestBit) {
    FlagSet flags(33);
    flags.Set(1);
    flags.Set(31);
    flags.Toggle(32);
    for (int outside : {-1, 33, 64}) flags.Set(outside);
    // Flag n is bit 31 - n % 32 of word n / 32: flag 1 gives 0x40000000, flag 31 gives 1, and flag
    // 32 opens the second word at its top bit. Flag 33 would fit in that word too, but the count
    // of 33 rules it out.
    EXPECT_THAT(flags.Words(), ElementsAre(0x40000001, 0x80000000));
    flags.Toggle(32);
    flags.Reset(1);
    EXPECT_THAT(flags.Words(), ElementsAre(1, 0));
    EXPECT_TRUE(flags.Get(31));
    EXPECT_FALSE(flags.Get(-1));

    for (int none : {0, -5}) {
        FlagSet empty(none);
        empty.Set(0);
        EXPECT_FALSE(empty.Get(0));
        EXPECT_THAT(empty.Words(), ElementsAre(0));
    }
    EXPECT_FALSE(FlagSet().Get(0));
}

TEST(FlagSet, GrowsWhenReadButNeverShrinks) {
    FlagSet ten(10), forty(40);
    ten.Set(3);
    forty.Set(39);
    FlagSet flags(32);
    flags.Set(5);
    Transfer(forty, flags);
    EXPECT_EQ(flags.Count(), 40);
    EXPECT_TRUE(flags.Get(39) && !flags.Get(5));
    Transfer(ten, flags);
    // The form of ten flags has one word. It replaces flags 0 to 31, while flag 39 lies in the
    // second word and stays.
    EXPECT_EQ(flags.Count(), 40);
    EXPECT_TRUE(flags.Get(39) && flags.Get(3));
}

TEST(FlagSet, ADamagedFormIsNotBelieved) {
    // A form is the flag count, the word count, then the words. Surplus words must be read past,
    // or what follows in the stream would shift.
    const auto read = [](std::initializer_list<std::int32_t> form) {
        ByteStreamWriter writer(100);
        for (std::int32_t word : form) writer.Value(word);
        ByteStreamReader reader(writer.Written());
        FlagSet flags(8);
        reader.Value(flags);
        EXPECT_EQ(reader.Remaining(), 0u);
        return flags;
    };
    EXPECT_THAT(read({8, 3, 1, 2, 3}).Words(), ElementsAre(1));  // more words than the set has
    // The count is held to what the words can carry, 2 * 32 = 64; in the next case a negative
    // count leaves the set at its 8.
    EXPECT_EQ(read({INT32_MAX, 2, 1, 2}).Count(), 64);
    EXPECT_EQ(read({-1, 1, 1}).Count(), 8);
    EXPECT_THROW(read({8, INT32_MAX, 1}), Error);
}

TEST(FlagBank, ComesBackWithItsSize) {
    FlagBank bank{"doors", 40, {}}, read;
    // The bank starts without a flag set, so Reset has to come before flagSet is used.
    bank.Reset();
    bank.flagSet->Set(39);
    Transfer(bank, read);
    EXPECT_EQ(read.name, "doors");
    EXPECT_EQ(read.bitCount, 40);
    EXPECT_TRUE(read.flagSet->Get(39));

    Transfer(FlagBank{"none", 0, {}}, read);
    EXPECT_EQ(read.name, "none");
    // A bank saved without flags hands over its name but leaves the reader's flags alone.
    EXPECT_TRUE(read.flagSet->Get(39));
}

TEST(NamedFlagSet, KeepsItsMarksWhenTheListHasGrown) {
    const std::vector<std::string> names{"Rain", "RAIN", "Sun"};
    NamedFlagSet old, now;
    old.SetNames({names.data(), 2}, true);
    now.SetNames(names, true);
    // Case does not matter, and the first of two equal names wins. The second still keeps its
    // place, so "sun" is at 2.
    EXPECT_EQ(now.GetIndex("rain"), 0);
    EXPECT_EQ(now.GetIndex(""), -1);
    EXPECT_EQ(now.GetIndex("snow"), -1);

    old.marks.Set(old.GetIndex("rain"));
    now.marksB.Set(0);
    Transfer(old, now);
    // Needs room for the third name, although the form just read came from a list of two.
    now.marks.Set(now.GetIndex("sun"));
    EXPECT_TRUE(now.marks.Get(0) && now.marks.Get(2));
    EXPECT_FALSE(now.marksB.Get(0));

    Transfer(NamedFlagSet(), now);  // its archive was never read
    EXPECT_TRUE(now.marks.Get(0));
}

}  // namespace
}  // namespace mirelane
