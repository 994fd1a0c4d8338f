/*
 * Loads scripts and strings from files in the background and reads them back by name, key and
 * position. A load makes the source busy, and until it has finished lookups find nothing. Packed
 * files and packed records come out unpacked, so the tests compare with the plain bytes.
 */
#include "game/resources/table_record_source.h"

#include "tests/resources/resource_fixture.h"
#include "tools/scene_compiler/table_writers.h"

namespace mirelane {
namespace {

class TableRecordSourceTest : public ResourcesTest {
protected:
    const Owned<TableRecordSource> source = MakeOwned<TableRecordSource>();
    const Bytes script = WriteScriptImage(Bytes(100, 7), {}, 0);
};

TEST_F(TableRecordSourceTest, GivesScriptsByNameAndNumber) {
    const std::pair<std::string, Bytes> records[] = {{"Opening", script},
                                                     {"ending", ArchiveCodecB::Compress(script).value()}};
    source->LoadTableAsync(Write("scene", WriteKeyedTextTable(records)));
    EXPECT_TRUE(source->IsBusy());
    EXPECT_FALSE(source->GetRecordByIndex(0));
    StepUntil([&] { return !source->IsBusy(); });
    EXPECT_EQ(source->GetRecordByName("opening"), script);
    // The key is made from the name without regard to capitals. It is no position: 1 is a valid
    // index in this table but not a key.
    EXPECT_EQ(source->GetRecordById(NameKey("ENDING")), script);
    EXPECT_EQ(source->GetRecordByIndex(1), script);
    EXPECT_EQ(source->GetRecordName(1), "ENDING");
    EXPECT_FALSE(source->GetRecordById(1));
    EXPECT_FALSE(source->GetRecordByIndex(2));
}

TEST_F(TableRecordSourceTest, ASingleScriptAnswersToEverything) {
    const std::string path = Write("script", script);
    const std::string texts[] = {"one", "two"};
    source->LoadAllAsync(path, Write("texts", ArchiveCodecC::Compress(WriteStringTable(texts))));
    StepUntil([&] { return !source->IsBusy(); });
    // The file is a bare script, not a table, so a key that no record has still gets the script,
    // and the path serves as its name.
    EXPECT_EQ(source->GetRecordById(1), script);
    EXPECT_EQ(source->GetRecordNameById(1), path);
    EXPECT_EQ(source->GetString(1), "two");
    EXPECT_EQ(source->GetString(2), "");

    source->LoadStringTableAsync(Write("texts", WriteStringTable(texts)));
    // A new load drops the old strings at once instead of keeping them until the new ones arrive.
    EXPECT_EQ(source->GetString(1), "");
    StepUntil([&] { return !source->IsBusy(); });
    EXPECT_EQ(source->GetString(1), "two");
    EXPECT_EQ(TableRecordSource::GetStreamingPath(""), "");
}

TEST_F(TableRecordSourceTest, WhatCannotBeReadIsNotWaitedFor) {
    source->LoadTableAsync(Path("gone"));
    source->LoadStringTableAsync(Write("texts", Bytes(40, 'x')));  // no table, but no harm either
    StepUntil([&] { return !source->IsBusy(); });
    // Just the absent file is logged; bytes that form no table leave the strings empty in silence.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("gone")));
    EXPECT_FALSE(source->GetRecordByIndex(0));
    EXPECT_EQ(source->GetString(0), "");

    const auto doomed = new TableRecordSource;
    doomed->LoadTableAsync(Write("script", script));
    // Destroyed while its load may still be running. The load has to end by itself and be taken
    // off the tracker's count.
    Destroy(doomed);
    StepUntil([] { return LoadingTaskTracker::PendingCount() == 0; });
}

}  // namespace
}  // namespace mirelane
