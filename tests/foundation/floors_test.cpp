#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>
#include <utility>

namespace mirelane {
namespace {

/// A header that includes one of a higher floor hands that floor to everybody who includes it.
TEST(Floors, NoHeaderOfTheGroundIncludesAHigherOne) {
    const std::string upToTheThird = "foundation|script(?!/builtins)|animation|input|platform|resources|ui";
    const std::pair<std::string, std::string> floors[]{
        {"foundation", "foundation"}, {"platform", upToTheThird}, {"resources", upToTheThird}};
    for (const auto& [folder, allowed] : floors) {
        const std::regex upwards("#include \"game/(?!(" + allowed + ")/)");
        for (const auto& file : std::filesystem::recursive_directory_iterator("game/" + folder)) {
            if (file.path().extension() != ".h") continue;
            std::ifstream header(file.path());
            for (std::string line; std::getline(header, line);)
                EXPECT_FALSE(line.starts_with('#') && std::regex_search(line, upwards))
                    << file << ": " << line;
        }
    }
}

}  // namespace
}  // namespace mirelane
