/*
 * Checks how paths are joined and how names that would lead out of a folder are refused.
 */
#include "engine/base/paths.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"

namespace engine {
namespace {

TEST(Paths, Join) {
    EXPECT_EQ(JoinPath("/data", "a.bin"), "/data/a.bin");
    EXPECT_EQ(JoinPath("data\\voice/", "jp\\a.ogg"), "data/voice/jp/a.ogg");
    // An absolute second path replaces the first.
    EXPECT_EQ(JoinPath("/data", "/other/a"), "/other/a");
    EXPECT_EQ(JoinPath("", "a"), "a");
}

TEST(Paths, InsideStaysInside) {
    // Dots are harmless inside a longer name.
    EXPECT_EQ(Inside("/saves", "slot..1/a..b"), "/saves/slot..1/a..b");
    using namespace std::literals;
    // The sv suffix keeps the zero byte in the last name.
    for (auto name : {""sv, "/etc/passwd"sv, "\\etc"sv, ".."sv, "../a"sv, "a/../../b"sv, "a\\..\\b"sv,
                      "a/.."sv, "..\0"sv})
        EXPECT_THROW(Inside("/saves", name), ArgumentError) << name;
}

}  // namespace
}  // namespace engine
