#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <utility>

namespace mirelane {
namespace {

/// A folder stands before the one that it lies in.
constexpr std::pair<std::string_view, int> floors[]{
    {"engine/", 0},         {"plugin.native/", 0},  {"game/foundation/", 1}, {"game/script/builtins/", 6},
    {"game/script/", 2},    {"game/animation/", 3}, {"game/input/", 3},      {"game/platform/", 3},
    {"game/resources/", 3}, {"game/ui/", 3},        {"game/core/", 4},       {"game/actors/", 5},
    {"game/audio/", 5},     {"game/effects/", 5},   {"game/message/", 5},    {"game/screens/", 6},
    {"game/debug/", 6}};

int FloorOf(std::string_view path) {
    for (const auto& [folder, floor] : floors) {
        if (path.starts_with(folder)) return floor;
    }
    ADD_FAILURE() << path << " lies on no floor";
    return 0;
}

/// A header that includes one of a higher floor hands that floor to everybody who includes it.
TEST(Floors, NoHeaderIncludesAHigherOne) {
    constexpr std::string_view include = "#include \"";
    for (const auto* folder : {"engine", "game"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".h") continue;
            std::ifstream header(file.path());
            for (std::string line; std::getline(header, line);) {
                if (!line.starts_with(include)) continue;
                EXPECT_LE(FloorOf(line.substr(include.size())), FloorOf(file.path().string()))
                    << file << ": " << line;
            }
        }
    }
}

}  // namespace
}  // namespace mirelane
