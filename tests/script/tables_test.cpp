/*
 * Checks that the game's table readers get back what the scene compiler's table writers put in.
 * Each test writes an image in memory, parses it, and then asks by position, name or checksum,
 * also for things that aren't there. Parsing is asserted, since the lookups after it mean nothing
 * without it.
 */
#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "game/foundation/crc32.h"
#include "game/script/tables/keyed_text_table.h"
#include "game/script/tables/string_table.h"
#include "game/script/tables/table_data.h"
#include "tools/scene_compiler/table_writers.h"

namespace mirelane {
namespace {

using Labels = std::vector<std::pair<std::string, int>>;
using Records = std::vector<std::pair<std::string, Bytes>>;

TEST(TableData, LabelsAreFoundInAnyCaseAndByBothChecksums) {
    const Bytes code{1, 2, 3};
    TableData table;
    ASSERT_TRUE(
        table.Parse(WriteScriptImage(code, Labels{{"Morning", 12}, {"évening", 34}, {"EVENING", 5}}, 700)));
    EXPECT_EQ(table.GetWordB(0), 700u);
    EXPECT_EQ(table.GetWordB(4), 0u);
    EXPECT_EQ(table.GetWordB(-1), 0u);
    EXPECT_EQ(table.GetValue(1), 34);
    // Three labels have the positions 0 to 2. A missing one gives 0, which looks the same as a
    // label whose value is 0.
    EXPECT_EQ(table.GetValue(3), 0);
    EXPECT_EQ(table.GetValueByName("mORNING"), 12);
    EXPECT_EQ(table.GetValueById(Crc32::OfString("MORNING")), 12);
    EXPECT_EQ(table.GetValueById(Crc32::OfString("morning")), 12);
    EXPECT_EQ(table.GetValueById(Crc32::OfString("évening")), 34);
    // Checksums are known for the name in all capitals and in all small letters, not for the mixed
    // spelling it was written with.
    EXPECT_EQ(table.GetValueById(Crc32::OfString("Morning")), 0);
}

// Names that differ only in case are equal. Lookup by name or checksum gives the later value, 2,
// while both entries keep their own position.
TEST(TableData, TheLaterOfTwoEqualNamesHolds) {
    TableData table;
    ASSERT_TRUE(table.Parse(WriteScriptImage({}, Labels{{"end", 1}, {"End", 2}}, 0)));
    EXPECT_EQ(table.GetValueByName("end"), 2);
    EXPECT_EQ(table.GetValueById(Crc32::OfString("end")), 2);
    EXPECT_EQ(table.GetValue(0), 1);
}

TEST(KeyedTextTable, GivesScriptsAsTheyStandAndUnpacksTheRest) {
    const Bytes script = WriteScriptImage({}, Labels{{"start", 8}}, 3);
    const Bytes packed{'P', 'K', 9};
    KeyedTextTable table([](std::span<const std::uint8_t> bytes) {
        // Stands in for the unpacker: {'P', 'K', 9} becomes {9, 7}, and what doesn't begin with P
        // is refused.
        return bytes[0] == 'P' ? std::optional(Bytes{bytes[2], 7}) : std::nullopt;
    });
    ASSERT_TRUE(table.Parse(
        WriteKeyedTextTable(Records{{"packed", packed}, {"odd", {1, 2, 3}}, {"Opening", script}})));
    EXPECT_EQ(table.GetRecordByName("opening"), script);
    EXPECT_EQ(table.GetRecordById(Crc32::OfString("opening")), script);
    EXPECT_EQ(table.GetNameById(Crc32::OfString("OPENING")), "OPENING");
    EXPECT_EQ(table.GetRecord(0), (Bytes{9, 7}));
    // Neither a script nor something the unpacker takes, so there is no record, though its name is
    // still listed below.
    EXPECT_EQ(table.GetRecord(1), std::nullopt);
    EXPECT_EQ(table.GetRecord(3), std::nullopt);
    EXPECT_EQ(table.GetRecordByName("closing"), std::nullopt);
    EXPECT_EQ(table.GetNames(), (std::vector<std::string>{"PACKED", "ODD", "OPENING"}));
}

TEST(StringTable, GivesTextsByNumber) {
    StringTable table;
    ASSERT_TRUE(table.Parse(WriteStringTable(std::vector<std::string>{"Good morning", "", "おはよう"})));
    EXPECT_EQ(table.Get(0), "Good morning");
    EXPECT_EQ(table.Get(1), "");
    EXPECT_EQ(table.Get(2), "おはよう");
    EXPECT_EQ(table.Get(3), "");
    EXPECT_EQ(table.Get(-1), "");
    // An image of another kind is refused.
    EXPECT_FALSE(table.Parse(WriteScriptImage({}, {}, 0)));
    ASSERT_TRUE(table.Parse(WriteStringTable({})));
    // Parsing again replaces the old texts: number 0 was "Good morning" before.
    EXPECT_EQ(table.Get(0), "");
}

}  // namespace
}  // namespace mirelane
