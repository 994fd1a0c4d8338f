/*
 * Packs each folder into a table file and a data file. PackArchive groups what lies in the folder
 * by stem, packs the groups in parallel and adds them to the writer one after another. Output runs
 * it only if one of the two files is missing or out of date.
 */
#include "tools/build_content/archives.h"

#include <map>
#include <sstream>
#include <utility>

#include "game/resources/archives/archive_writer.h"
#include "tools/build_content/bundles.h"
#include "tools/support/in_parallel.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;

static std::vector<Output::Bytes> PackArchive(const fs::path& folder) {
    // Sorted by name, which settles the order in the archive: `a.json` and `a.png` go together
    // under `a`, before `b`.
    std::map<std::string, std::vector<fs::path>> byName;
    for (const fs::path& path : EverythingIn(folder))
        if (!IsEmptyFolder(path)) byName[path.stem().string()].push_back(path);
    const std::vector<std::pair<std::string, std::vector<fs::path>>> bundles(byName.begin(), byName.end());
    const std::vector<Output::Bytes> packed = InParallel(bundles, [&](const auto& bundle) {
        const std::vector<fs::path>& paths = bundle.second;
        const bool isFolder = paths.size() == 1 && fs::is_directory(paths[0]);
        return isFolder ? PackBundle(paths[0]) : PackBundle(folder, paths);
    });

    std::ostringstream data;
    mirelane::ArchiveWriter writer(data);
    for (std::size_t i = 0; i < bundles.size(); ++i) writer.Add(bundles[i].first, packed[i]);
    const std::string bytes = data.str();
    // The table comes first, as in the names that BuildArchives gives to AddAll.
    return {writer.Table(), {bytes.begin(), bytes.end()}};
}

void BuildArchives(const fs::path& source, Output& output) {
    InParallel(FoldersIn(source), [&](const fs::path& folder) {
        const std::string name = folder.filename().string();
        std::vector<fs::path> sources = SourcesOf(folder);
        // ArchiveWriter is the game's code, so a new library outdates the archives.
        sources.push_back(GameLibrary());
        output.AddAll({name + ".table", name + ".data"}, sources, [&] { return PackArchive(folder); });
    });
}
