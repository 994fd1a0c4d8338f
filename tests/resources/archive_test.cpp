/*
 * Writes archives and reads them back, then feeds the reader tables and places that are wrong. An
 * ArchiveWriter puts the contents into a data file and gives out the table apart from it;
 * ArchiveTable finds an entry by name in that table, and LoadArchiveEntry fetches its bytes from
 * the data file. A table of a foreign kind is logged and stays empty, while one that is cut short
 * raises a FormatError or stays empty as well.
 */
#include <fstream>
#include <sstream>

#include "engine/base/text.h"
#include "game/resources/archives/archive_writer.h"
#include "game/resources/codecs/archive_codecs.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using ArchiveTest = EngineTest;

TEST_F(ArchiveTest, GivesBackWhatWasPacked) {
    const Bytes text(1000, 'x');
    // The last one is compressed already and must come back in that form, not unpacked once too
    // often.
    const std::pair<std::string, Bytes> files[] = {
        {"empty", {}},
        {"Short", {1, 2, 3}},
        {"rooms/Küche", text},
        {"plain", {'a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j', 'k', 'l', 'm', 'n', 'o', 'p', 'q'}},
        {"packed before", ArchiveCodecC::Compress(text)}};
    const std::string dataFile = testing::TempDir() + "archive_test.dat";
    std::ofstream data(dataFile, std::ios::binary);
    ArchiveWriter writer(data);
    for (const auto& [name, content] : files) writer.Add(name, content);
    // Names differ only by more than case, and that goes for letters such as ü too.
    EXPECT_THROW(writer.Add("ROOMS/KÜCHE", text), ArgumentError);
    // Closing writes out what the stream still holds before the file is read below.
    data.close();

    ArchiveTable table(writer.Table(), "test", true);
    EXPECT_EQ(table.marks.marks.Count(), 5);
    for (const auto& [name, content] : files) {
        const PackedArchiveEntry* entry = table.Find(Upper(name));
        ASSERT_TRUE(entry) << name;
        EXPECT_EQ(LoadArchiveEntry(dataFile, *entry), content) << name;
    }
    EXPECT_EQ(table.Find("rooms"), nullptr);
}

/// Two entries, with a gap before the names.
Bytes SmallTable() {
    // Byte 8 holds the number of entries and byte 16 the place where the names begin. The entries
    // start at 32 and take 32 bytes each; the last name ends with the file, without a zero.
    Bytes table{'K', 'R', 'W', 'Z', 0, 1, 1, 0, 2, 0, 0, 0, 9, 9, 9, 9, 100};
    table.resize(100);
    table[32] = 7;       // the first entry's offset
    table[32 + 12] = 5;  // and its size
    table[64 + 3] = 1;
    for (char letter : {'o', 'n', 'e', '\0', 't', 'w', 'o'}) table.push_back(letter);
    return table;
}

TEST_F(ArchiveTest, ReadsEntriesWithTheirNames) {
    const ArchiveTable table(SmallTable(), "test", false);
    ASSERT_EQ(table.entries.size(), 2u);
    EXPECT_EQ(table.Find("ONE"), &table.entries[0]);
    EXPECT_EQ(table.Find("two"), &table.entries[1]);
    EXPECT_EQ(table.entries[0].dataOffset, 7);
    EXPECT_EQ(table.entries[0].storedSize, 5);
    // Numbers are stored with the lowest byte first, so a 1 in the fourth byte makes 1 << 24.
    EXPECT_EQ(table.entries[1].dataOffset, 1 << 24);
    EXPECT_EQ(table.marks.marks.Count(), 0);
}

TEST_F(ArchiveTest, AForeignTableIsRefusedAndLogged) {
    Bytes file = SmallTable();
    file[4] = 1;
    const ArchiveTable table(file, "test", true);
    EXPECT_EQ(table.Find("one"), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ArchiveTest, DamagedFilesRaiseErrors) {
    const auto opens = [](const Bytes& file) {
        try {
            // A refused table comes back without entries and a broken one throws; both count as
            // not opened.
            return ArchiveTable(file, "test", true).entries.size() == 2;
        } catch (const FormatError&) {
            return false;
        }
    };
    const Bytes whole = SmallTable();
    for (std::size_t size = 0; size < 100; ++size)
        EXPECT_FALSE(opens({whole.begin(), whole.begin() + size})) << size;
    for (std::size_t at = 0; at < 32; ++at) {
        Bytes damaged = whole;
        damaged[at] ^= 0xFF;
        // Bytes 12 to 15 and those from 20 on are not looked at, so damage there changes nothing.
        const bool matters = at < 12 || (at >= 16 && at < 20);
        EXPECT_EQ(opens(damaged), !matters) << at;
    }
    TakeErrors();

    const std::string dataFile = testing::TempDir() + "archive_test.dat";
    std::ofstream(dataFile) << "twenty bytes of data";
    // The file has 20 bytes, so {0, 21} reads one too far. With the largest offsets and sizes,
    // adding the two could overflow and slip past a simple check of the end.
    const std::pair<std::int64_t, std::int32_t> places[] = {
        {0, 21}, {-1, 20}, {5, -1}, {INT64_MAX, 16}, {4, INT32_MAX}};
    for (const auto& [offset, size] : places)
        EXPECT_THROW(LoadArchiveEntry(dataFile, {.dataOffset = offset, .storedSize = size}), FormatError)
            << offset;
}

}  // namespace
}  // namespace mirelane
