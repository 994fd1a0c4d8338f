#include <algorithm>
#include <iostream>
#include <string>
#include <string_view>

#include "tools/build_content/archives.h"
#include "tools/build_content/bundles.h"
#include "tools/build_content/scenes.h"

namespace fs = std::filesystem;

namespace {

/// The folders of content/ that become something else. All other files are copied.
struct Step {
    std::string_view folder;
    void (*build)(const fs::path& source, Output& output);
};
constexpr Step steps[] = {
    {"archives", BuildArchives},
    {"bundles", BuildBundles},
    {"scenes", BuildScenes},
    {"texts", BuildTextKeys},
};

void BuildContent(const fs::path& source, const fs::path& target) {
    fs::create_directories(target);
    Output output(target);
    for (const auto& entry : fs::directory_iterator(source)) {
        const std::string name = entry.path().filename().string();
        const auto step = std::ranges::find(steps, name, &Step::folder);
        if (step != std::end(steps)) {
            step->build(entry.path(), output);
        } else if (entry.is_directory()) {
            for (const auto& file : fs::recursive_directory_iterator(entry.path()))
                if (file.is_regular_file()) output.Copy(fs::relative(file.path(), source), file.path());
        } else if (entry.path().extension() != ".md") {
            output.Copy(name, entry.path());
        }
    }
    output.RemoveOthers();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: build_content SOURCE TARGET\n";
        return 2;
    }
    try {
        BuildContent(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
