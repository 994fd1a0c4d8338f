#include "tools/build_content/archives.h"

#include <algorithm>
#include <map>
#include <optional>
#include <sstream>

#include "game/resources/archives/archive_writer.h"
#include "tools/build_content/bundles.h"

namespace fs = std::filesystem;

namespace {

struct Archive {
    Output::Bytes table, data;
};

Archive PackArchive(const fs::path& folder) {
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

}  // namespace

void BuildArchives(const fs::path& source, Output& output) {
    for (const auto& entry : fs::directory_iterator(source)) {
        if (!entry.is_directory()) continue;
        std::optional<Archive> archive;  // for both files, should one of them be out of date
        const auto packed = [&] { return archive ? *archive : archive.emplace(PackArchive(entry.path())); };
        const std::string name = entry.path().filename().string();
        output.Add(name + ".table", entry.path(), [&] { return packed().table; });
        output.Add(name + ".data", entry.path(), [&] { return packed().data; });
    }
}
