/*
 * Reads parts of a file through the plug-in's numbered load slots while the test goes on. A slot
 * is opened with a path, takes a request with a destination, is polled until finished and then
 * closed. The destination belongs to the caller, so much here is about when the plug-in must have
 * stopped writing to it: after a new request, a cancel, a close or the end of the system.
 */
#include <cstdint>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "folder.h"
#include "host.h"

namespace {

struct Loader : WithSystem {
    Folder folder;
    std::string content;
    std::string path;

    Loader() {
        // The numbers simply follow each other, "0123" and so on to "91011", so bytes from a wrong
        // offset show as different text.
        for (int i = 0; content.size() < 300'000; ++i) content += std::to_string(i);
        path = folder.Write("data", content);
    }

    static void Finish(int slot = 0) {
        while (!vemo_FileLoadIsFinish(slot)) std::this_thread::yield();
    }
    // Tells only whether the request was taken. The string must stay alive and keep its size until
    // the read has ended.
    static bool Request(std::string& into, int offset, int size, int slot = 0) {
        return vemo_FileLoadRequest(slot, reinterpret_cast<std::uint8_t*>(into.data()), offset, size);
    }
};

TEST_F(Loader, ReadsTheAskedRange) {
    ASSERT_TRUE(vemo_FileLoadOpen(0, path.c_str()));
    const int all = static_cast<int>(content.size());
    // The range asked for, then the part that must arrive. An offset of -5 counts as 0 without
    // shortening the size, so ten bytes come; a range past the end is cut, and a size of 0 or -1
    // reads nothing but is still accepted.
    struct {
        int offset, size, from, count;
    } const cases[] = {
        {0, all, 0, all},     {1000, 200'000, 1000, 200'000},
        {-5, 10, 0, 10},      {all - 10, 500, all - 10, 10},
        {all + 10, 10, 0, 0}, {0, 0, 0, 0},
        {0, -1, 0, 0},        {7, 7, 7, 7},
    };
    for (const auto& [offset, size, from, count] : cases) {
        // The question marks behind the content reveal any byte written beyond the count.
        std::string into(content.size() + 1000, '?');
        ASSERT_TRUE(Request(into, offset, size));
        Finish();
        EXPECT_EQ(into, content.substr(from, count) + std::string(into.size() - count, '?'))
            << offset << " " << size;
        vemo_SystemUpdate(0);
    }
    EXPECT_TRUE(vemo_FileLoadClose(0));
}

TEST_F(Loader, LeavesTheOldDestinationAloneAfterANewRequest) {
    ASSERT_TRUE(vemo_FileLoadOpen(0, path.c_str()));
    const int size = static_cast<int>(content.size());
    for (int round = 0; round < 100; ++round) {
        // Each ends the one before: by a new request, by a cancel, by closing the file.
        auto first = std::make_unique<std::string>(size, '1');
        std::string second(size, '2'), third(size, '3');
        ASSERT_TRUE(Request(*first, 0, size));
        // Lets the read get a little further in every other round, so that it is interrupted at
        // different points.
        if (round % 2) std::this_thread::yield();
        ASSERT_TRUE(Request(second, 0, size));
        // From here on, a late write for the first request would hit freed memory.
        first.reset();
        // Rounds 0, 3, 6 and so on skip the wait, so the third request may meet the second still
        // running.
        if (round % 3) {
            Finish();
            ASSERT_EQ(second, content);
        }
        ASSERT_TRUE(Request(third, 0, size));
        vemo_FileLoadCancel(0);
        EXPECT_TRUE(vemo_FileLoadIsFinish(0));
        ASSERT_TRUE(Request(third, 0, size));
        vemo_FileLoadClose(0);
        EXPECT_TRUE(vemo_FileLoadIsFinish(0));
        ASSERT_TRUE(vemo_FileLoadOpen(0, path.c_str()));
    }
}

TEST_F(Loader, HasThirtyOneSlots) {
    const auto other = folder.Write("other", "other");
    std::string into(5, '?');
    // Numbers above 30 mean slot 30, so 40, 30 and 31 all reach the same open file.
    EXPECT_TRUE(vemo_FileLoadOpen(40, other.c_str()));
    EXPECT_TRUE(vemo_FileLoadOpen(30, path.c_str())) << "an open slot keeps its file";
    EXPECT_TRUE(Request(into, 0, 5, 31));
    Finish(30);
    EXPECT_EQ(into, "other");

    // Below zero there is no slot: opening and requesting fail, while finishing and closing count
    // as done.
    for (int slot : {-1, INT32_MIN}) {
        EXPECT_FALSE(vemo_FileLoadOpen(slot, path.c_str()));
        EXPECT_FALSE(Request(into, 0, 5, slot));
        EXPECT_TRUE(vemo_FileLoadIsFinish(slot));
        vemo_FileLoadCancel(slot);
        EXPECT_TRUE(vemo_FileLoadClose(slot));
    }
}

TEST_F(Loader, RefusesWhatItCannotRead) {
    std::string into(5, '?');
    for (const auto& name : {folder.At("missing"), folder.path.string(), std::string()}) {
        EXPECT_FALSE(vemo_FileLoadOpen(3, name.c_str())) << name;
        EXPECT_FALSE(Request(into, 0, 5, 3));
        EXPECT_TRUE(vemo_FileLoadIsFinish(3));
        EXPECT_TRUE(vemo_FileLoadClose(3));
    }
    // Without the system nothing can be opened, yet closing still succeeds.
    vemo_SystemDestroy();
    EXPECT_FALSE(vemo_FileLoadOpen(0, path.c_str()));
    EXPECT_TRUE(vemo_FileLoadClose(0));
}

TEST_F(Loader, EndsItsReadsWithTheSystem) {
    std::vector<std::string> into(31, std::string(content.size(), '?'));
    for (int slot = 0; slot < 31; ++slot) {
        ASSERT_TRUE(vemo_FileLoadOpen(slot, path.c_str()));
        ASSERT_TRUE(Request(into[slot], 0, static_cast<int>(content.size()), slot));
    }
    // All 31 slots may still be reading. The strings go at the end of the test, before the Host
    // does, so the reads must have ended when this returns.
    vemo_SystemDestroy();
}

}  // namespace
