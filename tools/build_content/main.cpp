/*
 * Builds the target folder from a source folder given on the command line. BuildContent goes
 * through the entries at the top of the source in parallel, and either hands one to the step for
 * its name or copies it. All share one Output, which notes each file that belongs in the target.
 */
#include <algorithm>
#include <iostream>
#include <stdexcept>
#include <string>
#include <string_view>

#include "tools/build_content/archives.h"
#include "tools/build_content/bundles.h"
#include "tools/build_content/scenes.h"
#include "tools/support/in_parallel.h"
#include "tools/support/source_files.h"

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
    // A mistyped source must fail before the target is touched.
    if (!fs::is_directory(source)) throw std::runtime_error(source.string() + ": there is no such folder");
    fs::create_directories(target);
    Output output(target);
    InParallel(EverythingIn(source), [&](const fs::path& path) {
        const std::string name = path.filename().string();
        const auto step = std::ranges::find(steps, name, &Step::folder);
        if (step != std::end(steps)) {
            step->build(path, output);
        } else if (fs::is_directory(path)) {
            // The path from the source on is kept, so `movies/a/b.x` has the same place in the
            // target.
            for (const fs::path& file : FilesBelow(path)) output.Copy(file.lexically_relative(source), file);
        } else if (path.extension() != ".md") {
            // Only a `.md` file at the top is left out; those in copied folders go along.
            output.Copy(name, path);
        }
    });
    // Has to come last: a file that isn't noted yet would be deleted.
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
