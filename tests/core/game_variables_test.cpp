/*
 * Checks the read marks of lines and the banks of 32 flags, which static calls reach through the
 * current GameVariables, and how they pass through a byte stream. Before there is an instance, a
 * flag simply reads as not set.
 */
#include "game/core/game_variables.h"

#include <gtest/gtest.h>

#include "game/foundation/byte_stream.h"

namespace mirelane {
namespace {

TEST(GameVariables, RemembersLinesAndBanks) {
    EXPECT_FALSE(GameVariables::IsFlagSet(3));
    GameVariables variables;
    GameVariables::SetFlag(9999);
    GameVariables::SetFlagAt(63, 31);
    // Flags of a bank run from 0 to 31. Number 32 is ignored, while a line past 9999 or a bank
    // past 63 throws.
    GameVariables::SetFlagAt(0, 32);
    EXPECT_TRUE(GameVariables::IsFlagSet(9999));
    EXPECT_TRUE(GameVariables::IsFlagSetAt(63, 31));
    EXPECT_FALSE(GameVariables::IsFlagSetAt(0, 32));
    EXPECT_THROW(GameVariables::SetFlag(10000), IndexError);
    EXPECT_THROW(GameVariables::IsFlagSetAt(64, 0), IndexError);

    ByteStreamWriter writer(1 << 20);
    writer.Value(variables);
    EXPECT_EQ(writer.Position(), 4u + 2036);
    variables.Init();
    ByteStreamReader reader(writer.Written());
    reader.Value(variables);
    EXPECT_TRUE(GameVariables::IsFlagSet(9999));
    EXPECT_TRUE(GameVariables::IsFlagSetAt(63, 31));
}

TEST(GameVariables, GrowToWhatWasStoredAndNeverShrink) {
    GameVariables variables;
    const auto read = [&](std::int32_t lines, std::int32_t banks) {
        FlagSet marks(lines), bank(32);
        marks.Set(lines - 1);
        ByteStreamWriter writer(1 << 20);
        writer.Value(lines, banks, marks);
        for (int i = 0; i < banks; ++i) writer.Value(bank);
        ByteStreamReader(writer.Written()).Value(variables);
    };
    GameVariables::SetFlagAt(63, 1);
    // These 100 lines and 10 banks fit in, so bank 63, which the stream doesn't reach, keeps its
    // flag.
    read(100, 10);
    EXPECT_TRUE(GameVariables::IsFlagSet(99) && GameVariables::IsFlagSetAt(63, 1));
    // 12000 lines need more room, and growing starts from empty: bank 63 loses its flag although
    // the stream again holds just 10 banks.
    read(12000, 10);
    EXPECT_TRUE(GameVariables::IsFlagSet(11999));
    EXPECT_FALSE(GameVariables::IsFlagSet(99) || GameVariables::IsFlagSetAt(63, 1));
    read(100, 70);
    EXPECT_TRUE(GameVariables::HasLine(11999) && GameVariables::HasBank(69));
}

TEST(GameVariables, ADamagedFormRaisesAnErrorAndTakesNoMemory) {
    GameVariables variables;
    for (const std::int32_t count : {INT32_MAX, 2'000'000}) {
        ByteStreamWriter writer(64);
        // Sixteen bytes can't hold the lines that count promises, so reading has to end in an
        // Error.
        writer.Value(count, std::int32_t{1}, count, count);
        ByteStreamReader reader(writer.Written());
        EXPECT_THROW(reader.Value(variables), Error);
    }
}

}  // namespace
}  // namespace mirelane
