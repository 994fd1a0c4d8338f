/*
 * Checks a table of typed slots: numbers can be read as other number types, texts and numbers do
 * not turn into each other, and the whole table survives saving.
 */
#include "game/foundation/variables/variable_table.h"

#include <gtest/gtest.h>

#include "game/foundation/byte_stream.h"

namespace mirelane {
namespace {

TEST(VariableTable, ConvertsNumbersButNotTexts) {
    VariableTable table;
    table.EnsureInitialized();
    EXPECT_EQ(table.Count(), 10);
    table.SetFloat(2, -3.75f);
    EXPECT_EQ(table.GetInt(2), -3);
    EXPECT_EQ(table.GetLong(2), -3);
    // Too large for an int, it reads as the smallest one.
    table.SetFloat(2, 1e30f);
    EXPECT_EQ(table.GetInt(2), INT32_MIN);
    // As an int it keeps its low 32 bits, here 5.
    table.SetLong(3, 0x100000005);
    EXPECT_EQ(table.GetInt(3), 5);
    EXPECT_EQ(table.GetFloat(3), 4294967301.0f);
    EXPECT_EQ(table.GetString(3), "");
    table.SetString(4, "word");
    EXPECT_EQ(table.GetInt(4), 0);
    // Reading outside the table gives 0, but writing there throws.
    EXPECT_EQ(table.GetInt(99), 0);
    EXPECT_THROW(table.SetInt(10, 1), IndexError);
    // Contents go while types stay.
    table.ResetValues();
    EXPECT_EQ(table.GetType(4), VariableType::String);
    EXPECT_EQ(table.GetString(4), "");
}

TEST(VariableTable, ComesBackFromItsSavedForm) {
    VariableTable table;
    table.EnsureInitialized();
    table.SetInt(0, 7);
    table.SetString(1, "two");
    table.SetFlag(31, true);
    ByteStreamWriter writer(1000);
    writer.Value(table);

    VariableTable read;
    ByteStreamReader reader(writer.Written());
    reader.Value(read);
    // Nothing left over means that reading takes exactly what writing put down.
    EXPECT_EQ(reader.Remaining(), 0u);
    EXPECT_EQ(read.GetInt(0), 7);
    EXPECT_EQ(read.GetString(1), "two");
    EXPECT_EQ(read.GetType(2), VariableType::None);
    EXPECT_TRUE(read.GetFlag(31));
    EXPECT_FALSE(read.GetFlag(30));
}

}  // namespace
}  // namespace mirelane
