/*
 * Reads, writes and lists files through the components that do this work in the background.
 * PlatformSaveData queues its operations and runs them one after another, and each task gives the
 * result of its own operation. NativeFileSystem lists folders, and the two request types handle
 * ranges of single files, with LoadingTaskTracker counting reads under way. The fixture steps once
 * so that the components are running before a test asks them for something. Range arguments come
 * as an offset and a count.
 */
#include "engine/assets/files.h"
#include "engine/tasks/waits.h"
#include "game/platform/file_requests.h"
#include "game/platform/native_file_system.h"
#include "game/platform/saves/platform_save_data.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

class PlatformFilesTest : public FolderTest {
protected:
    PlatformFilesTest() {
        GameObject& object = GameObject::New("files");
        object.AddComponent<PlatformSaveData>();
        object.AddComponent<NativeFileSystem>();
        object.AddComponent<LoadingTaskTracker>();
        Step();
    }
};

TEST_F(PlatformFilesTest, OperationsWaitTheirTurnAndKeepTheirOwnResults) {
    const auto first = PlatformSaveData::WriteAsync("späte Saat.sav", Bytes(100, 1));
    EXPECT_TRUE(PlatformSaveData::IsBusy());  // from the call on
    const auto second = PlatformSaveData::WriteAsync("b.sav", Bytes(5, 2));
    // A failure in the queue gives code 2 to its own task and doesn't stop the read behind it.
    const auto missing = PlatformSaveData::ReadAsync("nowhere.sav");
    const auto read = PlatformSaveData::ReadAsync("späte Saat.sav");
    EXPECT_EQ(Result(first).size, 100);
    EXPECT_EQ(Result(second).size, 5);
    EXPECT_EQ(Result(missing).code, 2);
    const SaveDataResult whole = Result(read);
    EXPECT_EQ(whole.code, 0);
    EXPECT_EQ(whole.data, Bytes(100, 1));
    EXPECT_FALSE(PlatformSaveData::IsBusy());
    // The last operation was the read of 100 bytes, although the results were fetched later.
    EXPECT_EQ(PlatformSaveData::GetLastSize(), 100);
    EXPECT_EQ(PlatformSaveData::Read("b.sav").data, Bytes(5, 2));

    const auto found =
        Result(NativeFileSystem::ListDirectoryAsync(PlatformSaveData::GetBaseDirectory(), ".sav"));
    ASSERT_EQ(found.size(), 2u);
    // Entries come sorted by name, so "b.sav" stands before "späte Saat.sav".
    EXPECT_TRUE(found[0].name.ends_with("/b.sav"));
    EXPECT_GE(found[0].year, 2024);
    EXPECT_EQ(Result(PlatformSaveData::DeleteAsync("b.sav")).code, 0);
    EXPECT_FALSE(std::filesystem::exists("save/b.sav"));
}

TEST_F(PlatformFilesTest, WhatIsAskedForLaterOvertakesNothing) {
    const auto first = PlatformSaveData::WriteAsync("a.sav", Bytes(1, 1));
    const auto second = PlatformSaveData::WriteAsync("a.sav", Bytes(1, 2));
    Step();  // the first one runs
    const auto read = PlatformSaveData::ReadAsync("a.sav");
    // The read has to wait for the second write too. Had it gone right behind the running one, it
    // would give 1 instead of 2.
    EXPECT_EQ(Result(read).data, Bytes(1, 2));
}

TEST_F(PlatformFilesTest, OneGameAtATimeHasTheSaves) {
    EXPECT_FALSE(PlatformSaveData::IsTaken());
    // A lock tells that somebody else holds the folder. Here that is the PlatformSaveData of the
    // fixture, which got it and so reports that the saves aren't taken.
    EXPECT_TRUE(FolderLock(Files::CurrentFolder()).IsTaken());
    Destroy(PlatformSaveData::Instance());
    Step();
    // This lock has to live to the end of the test, as the second PlatformSaveData must find the
    // folder held.
    const FolderLock other(Files::CurrentFolder());
    EXPECT_FALSE(other.IsTaken());
    GameObject::New("second").AddComponent<PlatformSaveData>();
    EXPECT_TRUE(PlatformSaveData::IsTaken());
}

TEST_F(PlatformFilesTest, WithoutTheBridgeNothingHappens) {
    Destroy(PlatformSaveData::Instance());
    Step();
    // The static calls answer without an instance as well: the task still ends, with code -1.
    EXPECT_EQ(Result(PlatformSaveData::WriteAsync("a", {})).code, -1);
    EXPECT_EQ(PlatformSaveData::GetLastResult(), -1);
    EXPECT_EQ(PlatformSaveData::GetBaseDirectory(), "");
}

TEST_F(PlatformFilesTest, ReadsAndWritesWholeFiles) {
    FileWriteRequest write;
    // Offset 1 and count 4 apply to the bytes in memory, so the file holds 1, 2, 3, 4.
    Finish(write.WriteAllAsync("a.bin", Bytes{0, 1, 2, 3, 4, 5}, 1, 4));
    FileReadRequest read;
    const Task<> reading = read.ReadAllAsync("a.bin", 1, 5);
    EXPECT_TRUE(read.IsBusy());
    EXPECT_EQ(LoadingTaskTracker::PendingCount(), 1);
    Finish(reading);
    EXPECT_EQ(read.Progress(), 1);
    read.ReadAllAsync("a.bin", 0, 1);
    // The cancelled read leaves the data of the one before it alone but sets the progress back to
    // 0, as the checks below show.
    read.Cancel();
    EXPECT_FALSE(read.IsBusy());
    FileReadRequest().ReadAllAsync("a.bin", 0, 1);  // goes before its read is over
    Finish(write.WriteAllAsync("b.bin", Bytes{1}));
    EXPECT_EQ(read.Progress(), 0);
    // Reading 5 bytes from offset 1 of a file of 4 finds 2, 3 and 4; the other two were never
    // there.
    EXPECT_THAT(read.Data(), ElementsAre(2, 3, 4, 0, 0));  // what is missing stays zero
    EXPECT_THAT(Result(FileReadRequest::ReadAllAsync("a.bin")), ElementsAre(1, 2, 3, 4));
    Finish(FileReadRequest::ReadAllAsync("missing.bin"));
    // A file that can't be opened is logged with its name, and the task ends without throwing.
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("missing.bin")));
    // Finished, cancelled, abandoned and failed reads must all have been counted out again.
    EXPECT_EQ(LoadingTaskTracker::PendingCount(), 0);
}

TEST_F(PlatformFilesTest, AListingMayBeWatchedFromOutside) {
    for (const char* name : {"save/a.sav", "save/b.txt"}) FileWriteRequest().Write(name, Bytes{1});
    NativeFileSystem::ListDirectory("save", "*.sav");
    EXPECT_TRUE(NativeFileSystem::IsListing());
    Finish([]() -> Task<> { co_await Until([] { return !NativeFileSystem::IsListing(); }); }());
    EXPECT_THAT(*NativeFileSystem::Entries(),
                ElementsAre(testing::Field(&DirectoryEntry::name, "save/a.sav")));
}

TEST_F(PlatformFilesTest, RangesAreCheckedBeforeAFileIsTouched) {
    FileWriteRequest write;
    write.Write("a.bin", Bytes{0, 1, 2}, 1);
    // Offset 1 and count 2 end at 3, past the 2 bytes given. The read at the end shows that the
    // file still holds 1 and 2.
    EXPECT_THROW(write.Write("a.bin", Bytes{7, 7}, 1, 2), ArgumentError);
    FileReadRequest read;
    EXPECT_THROW(read.Read("a.bin", 0, -1), ArgumentError);
    EXPECT_THROW(read.Read("a.bin", -1, 3), Error);
    read.Read("a.bin", 0, 3);
    EXPECT_THAT(read.Data(), ElementsAre(1, 2, 0));
}

}  // namespace
}  // namespace mirelane
