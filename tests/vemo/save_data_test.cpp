/*
 * Writes, reads and deletes saves through the plug-in and makes the steps of a save fail or stop
 * half-way. Whatever happens, the path must hold a whole save, the earlier or the new one. Results
 * come through callbacks as a code and a size, which the fixture collects and Take empties: 0 is
 * success, 2 a file that can't be opened or found, 5 a failed write. A failed write reports the
 * size it was asked for, a failed read or delete 0.
 */
#include <gtest/gtest.h>

#include <fcntl.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "folder.h"
#include "vemo_exports.h"

namespace {

/// The name of the system's call that fails, as on a disk that notices late.
std::string_view failing;

// The result is worked out before the call, so fsync and close really happen even when they are
// told to fail, and no descriptor stays open.
int FailOr(std::string_view call, long result) {
    if (call != failing) return static_cast<int>(result);
    errno = EIO;
    return -1;
}

}  // namespace

// In place of the C library's.
extern "C" {
int fsync(int file) { return FailOr("fsync", syscall(SYS_fsync, file)); }
int close(int file) { return FailOr("close", syscall(SYS_close, file)); }
int rename(const char* from, const char* to) noexcept {
    // Unlike the two above, a failing rename must not happen at all, or the new save would already
    // be in place.
    return failing == "rename" ? FailOr("rename", 0)
                               : static_cast<int>(syscall(SYS_renameat, AT_FDCWD, from, AT_FDCWD, to));
}
}

namespace {

struct SaveData : testing::Test {
    using Results = std::vector<std::pair<int, int>>;
    static inline Results results;
    static inline std::optional<std::string> data;

    Folder folder;

    void SetUp() override {
        results.clear();
        data.reset();
        vemo_SaveDataCallback(
            [](const std::uint8_t* bytes, std::int32_t size) { data.emplace(bytes, bytes + size); },
            [](std::int32_t code, std::int32_t size) { results.emplace_back(code, size); });
    }
    // Other tests in the program must not report into this fixture.
    void TearDown() override { vemo_SaveDataCallback(nullptr, nullptr); }

    static void Write(const std::string& path, const std::string& text) {
        vemo_SaveDataWrite(path.c_str(), reinterpret_cast<const std::uint8_t*>(text.data()),
                           static_cast<std::int32_t>(text.size()));
    }
    static Results Take() { return std::exchange(results, {}); }
};

TEST_F(SaveData, ComesBackAsItWasWritten) {
    const auto path = folder.At("\xE3\x82\xBB\xE3\x83\xBC\xE3\x83\x96.sav");
    // A zero byte in the middle, nothing at all, and a save of three million bytes.
    for (const auto& text : {std::string("one\0two\n", 8), std::string(), std::string(3'000'000, 'x')}) {
        const int size = static_cast<int>(text.size());
        Write(path, text);
        EXPECT_EQ(Take(), (Results{{0, size}}));
        vemo_SaveDataRead(path.c_str());
        EXPECT_EQ(Take(), (Results{{0, size}}));
        // For the empty text too the callback must have run, or data would still hold the text
        // before it.
        EXPECT_EQ(data, text);
    }
    vemo_SaveDataDelete(path.c_str());
    vemo_SaveDataDelete(path.c_str());
    // The second delete finds no file any more.
    EXPECT_EQ(Take(), (Results{{0, 0}, {2, 0}}));
    EXPECT_TRUE(folder.Names().empty());
}

TEST_F(SaveData, TellsWhatCannotBeOpened) {
    std::filesystem::create_directory(folder.At("folder"));
    // Opening a pipe that nobody else uses can block for ever, so it has to be refused without
    // waiting.
    ASSERT_EQ(mkfifo(folder.At("pipe").c_str(), 0600), 0);
    for (const auto& path : {folder.At("no/file"), folder.At("folder"), folder.At("pipe"), std::string()}) {
        Write(path, "text");
        vemo_SaveDataRead(path.c_str());
        vemo_SaveDataDelete(path.c_str());
        EXPECT_EQ(Take(), (Results{{2, 4}, {2, 0}, {2, 0}})) << path;
    }
    EXPECT_FALSE(data);
    EXPECT_EQ(folder.Names(), (std::vector<std::string>{"folder", "pipe"}));
}

TEST_F(SaveData, RespectsMissingRights) {
    const auto path = folder.Write("locked.sav", "kept");
    // Everybody may change the folder, so only the file's own missing rights can stop the write
    // and the delete.
    ASSERT_EQ(chmod(folder.path.c_str(), 0777), 0);
    ASSERT_EQ(chmod(path.c_str(), 0), 0);
    // Root may do anything, so it hands its rights over for a while.
    const uid_t user = geteuid(), powerless = user == 0 ? 65534 : user;
    ASSERT_EQ(seteuid(powerless), 0);
    Write(path, "text");
    vemo_SaveDataRead(path.c_str());
    vemo_SaveDataDelete(path.c_str());
    // Back to the first user before any check, as the chmod below needs the owner or root.
    ASSERT_EQ(seteuid(user), 0);
    EXPECT_EQ(Take(), (Results{{2, 4}, {2, 0}, {2, 0}}));
    ASSERT_EQ(chmod(path.c_str(), 0600), 0);
    EXPECT_EQ(folder.Read("locked.sav"), "kept");
}

TEST_F(SaveData, KeepsTheEarlierSaveWhenTheDiskIsFull) {
    const auto path = folder.Write("a.sav", "earlier");
    // A limit on the size of files fails a write half-way, as a full disk does.
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // By default this signal ends the process; ignored, it leaves the write to fail with an error.
    const auto handler = signal(SIGXFSZ, SIG_IGN);
    // Room for 100'000 of the 150'000 bytes.
    const rlimit small{100'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    Write(path, std::string(150'000, 'x'));
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, handler);

    // Null with a size and a negative size are refused as failed writes, and the size comes back
    // as given.
    vemo_SaveDataWrite(path.c_str(), nullptr, 10);
    vemo_SaveDataWrite(path.c_str(), nullptr, -1);
    EXPECT_EQ(Take(), (Results{{5, 150'000}, {5, 10}, {5, -1}}));
    EXPECT_EQ(folder.Read("a.sav"), "earlier");
    // The part already written must not stay behind under another name.
    EXPECT_EQ(folder.Names(), std::vector<std::string>{"a.sav"});
}

TEST_F(SaveData, KeepsTheEarlierSaveWhenTheLastStepsFail) {
    const auto path = folder.Write("a.sav", "earlier");
    for (const char* step : {"fsync", "close", "rename"}) {
        SCOPED_TRACE(step);
        failing = step;
        Write(path, "new");
        // Cleared before the checks, so that their own file calls work again.
        failing = "";
        EXPECT_EQ(Take(), (Results{{5, 3}}));
        EXPECT_EQ(folder.Read("a.sav"), "earlier");
        EXPECT_EQ(folder.Names(), std::vector<std::string>{"a.sav"});
    }
}

TEST_F(SaveData, WritesThroughALink) {
    std::filesystem::create_directory(folder.At("elsewhere"));
    folder.Write("elsewhere/real.sav", "old");
    std::filesystem::create_symlink("elsewhere/real.sav", folder.At("a.sav"));
    Write(folder.At("a.sav"), "new");
    EXPECT_EQ(folder.Read("elsewhere/real.sav"), "new");
    // Had the save replaced the name a.sav itself, the link would now be a plain file and real.sav
    // still old.
    EXPECT_TRUE(std::filesystem::is_symlink(folder.At("a.sav")));
}

TEST_F(SaveData, StaysWholeWhenTheProcessIsKilled) {
    // Different in letter and in length, so a mixed or shortened file matches neither.
    const std::string versions[] = {std::string(400'000, 'a'), std::string(250'000, 'b')};
    const auto path = folder.Write("a.sav", versions[0]);
    int interrupted = 0;
    for (int round = 0; interrupted < 15; ++round) {
        ASSERT_LT(round, 2000) << "too few saves are caught half-way";
        const pid_t child = fork();
        if (child == 0)
            for (int i = 0;; ++i) Write(path, versions[i % 2]);
        // From 500 to 5400 microseconds in steps of 100, so the kill falls at different points of
        // a save.
        usleep(500 + round % 50 * 100);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        const auto found = folder.Read("a.sav");
        ASSERT_TRUE(found == versions[0] || found == versions[1]) << found.size() << " bytes";
        const auto names = folder.Names();
        // Leftovers of killed saves must not pile up: beside a.sav there may be one at most.
        ASSERT_LE(names.size(), 2u);
        // A second name means that a save was cut off before its end.
        interrupted += names.size() == 2;

        static int listed;
        listed = 0;
        vemo_DirectoryCallback([](auto, auto, auto) { ++listed; });
        EXPECT_TRUE(vemo_DirectoryOpen(folder.path.c_str(), "sav"));
        // The leftover must not show up among the saves.
        ASSERT_EQ(listed, 1);
    }
    // One save that runs to its end also clears away what the killed ones left.
    Write(path, "last");
    EXPECT_EQ(folder.Names(), std::vector<std::string>{"a.sav"});
}

}  // namespace
