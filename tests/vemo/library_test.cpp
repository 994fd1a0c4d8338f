/*
 * Looks at the built library from outside, as a program that binds to it would: which names it
 * exports, which libraries it needs, and whether it works when loaded by hand. The first two tests
 * read the output of nm and readelf, so these tools must be installed.
 */
#include <gtest/gtest.h>

#include <dlfcn.h>

#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <set>
#include <sstream>
#include <string>

#include "vemo_exports.h"

namespace {

// The link leads to the running test program, and the library is expected in the same folder.
std::string Library() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "libvemo.so"; }

std::string Output(const std::string& command) {
    std::string text;
    FILE* pipe = popen(command.c_str(), "r");
    for (char part[4096]; const auto size = std::fread(part, 1, sizeof part, pipe);) text.append(part, size);
    // The status is that of the last command in a pipe; grep, for one, fails when it finds no
    // line.
    EXPECT_EQ(pclose(pipe), 0) << command;
    return text;
}

TEST(Library, ExportsItsInterfaceAndNothingElse) {
    std::set<std::string> exported;
    std::istringstream lines(Output("nm -D --defined-only --format=posix '" + Library() + "'"));
    // In this format the name comes first, so the line is cut at its first space.
    for (std::string line; std::getline(lines, line);) exported.insert(line.substr(0, line.find(' ')));
    EXPECT_EQ(exported, (std::set<std::string>{
                            "UnityPluginLoad",      "UnityPluginUnload",         "vemo_SystemCreate",
                            "vemo_SystemDestroy",   "vemo_SystemUpdate",         "vemo_SystemLateUpdate",
                            "vemo_FileLoadOpen",    "vemo_FileLoadRequest",      "vemo_FileLoadIsFinish",
                            "vemo_FileLoadCancel",  "vemo_FileLoadClose",        "vemo_SaveDataCallback",
                            "vemo_SaveDataWrite",   "vemo_SaveDataRead",         "vemo_SaveDataDelete",
                            "vemo_SaveDataUnmount", "vemo_SetSaveDataThumbnail", "vemo_DirectoryCallback",
                            "vemo_DirectoryOpen",   "vemo_ScreenShotEnable",     "vemo_ScreenShotCopyright",
                        }));
}

TEST(Library, NeedsOnlyTheLanguagesOwnLibraries) {
    // What may be needed, not what must be; the last three belong to builds with sanitizers.
    const std::set<std::string> allowed{"libstdc++.so.6", "libm.so.6",     "libgcc_s.so.1", "libc.so.6",
                                        "libasan.so.8",   "libubsan.so.1", "libtsan.so.2"};
    std::istringstream lines(Output("readelf -d '" + Library() + "' | grep NEEDED"));
    for (std::string line; std::getline(lines, line);) {
        // Cuts out the name between the brackets: "[libc.so.6]" gives "libc.so.6".
        const auto from = line.find('[') + 1;
        EXPECT_TRUE(allowed.contains(line.substr(from, line.find(']') - from))) << line;
    }
}

TEST(Library, WorksWhenBoundByName) {
    // RTLD_NOW resolves every function at once, so a missing one fails here and not at its first
    // call.
    void* library = dlopen(Library().c_str(), RTLD_NOW | RTLD_LOCAL);
    ASSERT_TRUE(library) << dlerror();
    const auto listen =
        reinterpret_cast<decltype(&vemo_SaveDataCallback)>(dlsym(library, "vemo_SaveDataCallback"));
    const auto read = reinterpret_cast<decltype(&vemo_SaveDataRead)>(dlsym(library, "vemo_SaveDataRead"));
    // Static, since a lambda without captures can reach it. The -1 shows when no result has come.
    static int code;
    code = -1;
    listen(nullptr, [](std::int32_t result, std::int32_t) { code = result; });
    read("/nowhere/at all");
    EXPECT_EQ(code, 2);
    dlclose(library);
}

}  // namespace
