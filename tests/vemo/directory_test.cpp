/*
 * Lists small temporary folders through the plug-in and checks the names, their order, the times
 * and the returned result. The plug-in hands over each entry by a callback that carries no
 * context, so the entries gather in a global list, which Open empties before each listing.
 */
#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/stat.h>

#include <cstdint>
#include <ctime>
#include <string>
#include <utility>
#include <vector>

#include "folder.h"
#include "vemo_exports.h"

namespace {

struct Entry {
    std::string path;
    vemo_TimeRecord time;
    std::int64_t writeTime;
};
std::vector<Entry> entries;

bool Open(const Folder& folder, const char* extension) {
    entries.clear();
    // The lambda captures nothing and copies both path and time, so the entries don't depend on
    // the plug-in's memory after the call.
    vemo_DirectoryCallback([](const char* path, const vemo_TimeRecord* time, std::int64_t writeTime) {
        entries.push_back({path, *time, writeTime});
    });
    return vemo_DirectoryOpen(folder.path.c_str(), extension);
}

TEST(Directory, ListsByExtensionInOrder) {
    Folder folder;
    for (const char* name :
         {"b.sav", "a.SAV", "\xE3\x81\x82.Sav", "c.sav.bak", "d.bak.sav", "plain", "e.", "e.unfinished"})
        folder.Write(name, "");
    // A folder whose name fits is listed like a file.
    std::filesystem::create_directory(folder.At("old.sav"));

    const std::vector<std::string> saves{"a.SAV", "b.sav", "d.bak.sav", "old.sav", "\xE3\x81\x82.Sav"};
    // The dot in front is optional and case is ignored. Null asks for names without a dot, "" for
    // names that end in one. Only the last extension counts, so ".bak.sav" finds nothing, and
    // files ending in ".unfinished" stay hidden even when asked for.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"sav", saves}, {".sav", saves},  {".SAV", saves},    {nullptr, {"plain"}},
        {"", {"e."}},   {".bak.sav", {}}, {"unfinished", {}},
    };
    for (const auto& [extension, expected] : cases) {
        EXPECT_TRUE(Open(folder, extension));
        std::vector<std::string> names;
        for (const auto& entry : entries) {
            names.push_back(std::filesystem::path(entry.path).filename());
            EXPECT_EQ(entry.path, folder.At(names.back().c_str()));
        }
        EXPECT_EQ(names, expected) << (extension ? extension : "none");
    }
}

TEST(Directory, TellsTheLocalTimeAndTheInstant) {
    Folder folder;
    const auto path = folder.Write("a.sav", "");
    // In this notation the sign is reversed: JST-9 is nine hours ahead of UTC.
    setenv("TZ", "JST-9", 1);
    tzset();
    // This is 04:45:10 UTC, so 13:45:10 local time. The nanoseconds must be dropped, as rounding
    // would give second 11.
    const timespec times[]{{1'718'426'710, 999'999'999}, {1'718'426'710, 999'999'999}};
    utimensat(AT_FDCWD, path.c_str(), times, 0);
    ASSERT_TRUE(Open(folder, "sav"));
    unsetenv("TZ");
    tzset();
    ASSERT_EQ(entries.size(), 1u);
    const auto& [year, month, day, hour, minute, second] = entries[0].time;
    EXPECT_EQ((std::vector{year, month, day, hour, minute, second}), (std::vector{2024, 6, 15, 13, 45, 10}));
    // Seconds since 1601: 1'718'426'710 plus the 11'644'473'600 between 1601 and 1970.
    EXPECT_EQ(entries[0].writeTime, 13'362'900'310);
}

TEST(Directory, OneEntryThatCannotBeLookedAtHidesNoOther) {
    Folder folder;
    EXPECT_TRUE(Open(folder, "sav"));
    folder.Write("a.sav", "");
    folder.Write("c.sav", "");
    // One link leads nowhere and the next to itself, so neither can be followed; a.sav and c.sav
    // remain.
    std::filesystem::create_symlink("nowhere", folder.At("b.sav"));
    std::filesystem::create_symlink("d.sav", folder.At("d.sav"));
    EXPECT_TRUE(Open(folder, "sav"));
    EXPECT_EQ(entries.size(), 2u);
    EXPECT_FALSE(vemo_DirectoryOpen(folder.At("missing").c_str(), "sav"));
    EXPECT_FALSE(vemo_DirectoryOpen(folder.At("a.sav").c_str(), "sav"));
}

}  // namespace
