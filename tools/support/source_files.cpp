/*
 * Lists the contents of folders through one shared function, to which each caller gives its own
 * test of what belongs, and reads JSON files.
 */
#include "tools/support/source_files.h"

#include <algorithm>

#include "engine/assets/files.h"

namespace fs = std::filesystem;

namespace {

// The iterator type decides the depth: the default stays in the folder itself, the recursive one
// goes down into those below.
template <class Iterator = fs::directory_iterator>
std::vector<fs::path> List(const fs::path& folder, const auto& isWanted) {
    std::vector<fs::path> paths;
    if (fs::exists(folder))
        for (const fs::directory_entry& entry : Iterator(folder))
            if (isWanted(entry)) paths.push_back(entry.path());
    // Directory iterators promise no order, so sorting makes the result the same on each run.
    std::ranges::sort(paths);
    return paths;
}

}  // namespace

std::vector<fs::path> EverythingIn(const fs::path& folder) {
    return List(folder, [](const auto&) { return true; });
}

std::vector<fs::path> FoldersIn(const fs::path& folder) {
    return List(folder, [](const auto& entry) { return entry.is_directory(); });
}

std::vector<fs::path> FilesIn(const fs::path& folder, std::string_view extension) {
    // `extension` includes its dot, as in `.txt`.
    return List(folder, [&](const auto& entry) { return entry.path().extension() == extension; });
}

std::vector<fs::path> FilesBelow(const fs::path& folder) {
    // A link that leads nowhere is listed: whoever reads it tells of it.
    return List<fs::recursive_directory_iterator>(folder,
                                                  [](const auto& entry) { return !entry.is_directory(); });
}

// A folder that holds nothing but empty folders counts as empty too.
bool IsEmptyFolder(const fs::path& path) { return fs::is_directory(path) && FilesBelow(path).empty(); }

engine::Json ReadJson(const fs::path& file) {
    return engine::Json::Parse(engine::Files::ReadText(file.string()), file.string());
}
