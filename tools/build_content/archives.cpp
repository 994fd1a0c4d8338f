#include "tools/build_content/archives.h"

#include <algorithm>
#include <map>
#include <sstream>

#include "game/resources/archives/archive_writer.h"
#include "tools/build_content/bundles.h"

namespace fs = std::filesystem;

static std::vector<Output::Bytes> PackArchive(const fs::path& folder) {
    std::map<std::string, std::vector<fs::path>> bundles;  // in the order of their names
    for (const auto& entry : fs::directory_iterator(folder))
        bundles[entry.path().stem().string()].push_back(entry.path());

    std::ostringstream data;
    mirelane::ArchiveWriter writer(data);
    for (auto& [name, paths] : bundles) {
        std::ranges::sort(paths);
        const bool isFolder = paths.size() == 1 && fs::is_directory(paths[0]);
        writer.Add(name, isFolder ? PackBundle(paths[0]) : PackBundle(folder, paths));
    }
    const std::string bytes = data.str();
    return {writer.Table(), {bytes.begin(), bytes.end()}};
}

void BuildArchives(const fs::path& source, Output& output) {
    for (const auto& entry : fs::directory_iterator(source)) {
        const std::string name = entry.path().filename().string();
        if (entry.is_directory())
            output.AddAll({name + ".table", name + ".data"}, SourcesOf(entry.path()),
                          [&] { return PackArchive(entry.path()); });
    }
}
