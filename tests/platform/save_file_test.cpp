/*
 * Writes a save with a header, a thumbnail and a body into bytes and reads it back, whole, changed
 * and cut. Read returns true just when the status is Good; otherwise the status tells a file of
 * another kind from a damaged one. The fixture silences the log, since the failures here are
 * intended.
 */
#include "game/platform/saves/save_file_header.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"

namespace mirelane {
namespace {

class SaveFileTest : public testing::Test {
protected:
    SaveFileTest() {
        Log::SetSink([](auto, const auto&) {});
    }
    ~SaveFileTest() override { Log::SetSink({}); }

    Bytes thumbnail = Bytes(5000, 1), body = Bytes(1000, 2);
    SaveFileHeader header;
    // Members are made in the order they stand in, so this one has to follow the header, the body
    // and the thumbnail it is written from.
    Bytes file = header.Write(body, thumbnail);
};

TEST_F(SaveFileTest, ComesBackWhole) {
    // The sizes fit a header of 60 bytes: 60 + 5000 + 1000 is 6060, filled up to 6080, while 60 +
    // 4 is 64 and needs no filling.
    EXPECT_EQ(file.size(), 6080u);
    EXPECT_EQ(std::string(file.begin() + 4, file.begin() + 8), "KQSV");
    // The length is stored with its lowest byte first: 136 + 19 * 256 = 5000.
    EXPECT_EQ(file[52] + file[53] * 256, 5000);

    // The date begins blank, so it can only match because Read has filled it in.
    SaveFileHeader reader{.date = {}};
    Bytes readThumbnail, readBody;
    ASSERT_TRUE(reader.Read(file, readThumbnail, readBody));
    EXPECT_EQ(readThumbnail, thumbnail);
    EXPECT_EQ(readBody, body);
    EXPECT_EQ(reader.date, header.date);
    EXPECT_EQ(SaveFileHeader().Write(Bytes(4), {}).size(), 64u);
}

TEST_F(SaveFileTest, TellsADamagedFileFromAForeignOne) {
    const auto statusAfter = [&](std::size_t at, std::uint8_t value) {
        Bytes changed = file;
        changed[at] = value;
        SaveFileHeader reader;
        Bytes t, b;
        const bool read = reader.Read(changed, t, b);
        EXPECT_EQ(read, reader.status == SaveFileHeader::Good);
        return reader.status;
    };
    EXPECT_EQ(statusAfter(2, 2), SaveFileHeader::Foreign);      // version
    EXPECT_EQ(statusAfter(4, 'X'), SaveFileHeader::Foreign);    // signature
    EXPECT_EQ(statusAfter(100, 9), SaveFileHeader::Damaged);    // thumbnail
    EXPECT_EQ(statusAfter(5500, 9), SaveFileHeader::Damaged);   // body
    EXPECT_EQ(statusAfter(20, 9), SaveFileHeader::Good);        // the date stands there twice
    EXPECT_EQ(statusAfter(51, 0xFF), SaveFileHeader::Damaged);  // no such date
    // This is the highest byte of the thumbnail's length, which becomes about two thousand
    // million.
    EXPECT_EQ(statusAfter(55, 0x7F), SaveFileHeader::Damaged);  // a length past the end
}

TEST_F(SaveFileTest, ACutFileIsDamaged) {
    // Near the header sizes rise by one, so that a cut through any of its fields is met; from 70
    // on steps of 97 are enough.
    for (std::size_t size = 0; size < 6060; size += size < 70 ? 1 : 97) {
        SaveFileHeader reader;
        Bytes t, b;
        EXPECT_FALSE(reader.Read({file.data(), size}, t, b)) << size;
        EXPECT_EQ(reader.status, SaveFileHeader::Damaged) << size;
    }
}

}  // namespace
}  // namespace mirelane
