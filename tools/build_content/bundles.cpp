#include "tools/build_content/bundles.h"

#include <algorithm>
#include <map>

#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "tools/build_content/portraits.h"
#include "tools/build_content/redrawn.h"
#include "tools/build_content/voices.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

/// What a file becomes in its bundle: mostly itself.
std::vector<ZipEntry> EntriesOf(const fs::path& file, const std::string& name) {
    if (file.extension() == ".portrait") return DrawPortrait(file);
    if (file.extension() == ".redraw") return Redraw(file);
    if (file.extension() == ".svg") {
        if (fs::exists(fs::path(file).replace_extension(".portrait"))) return {};
        return {{fs::path(name).replace_extension(".png").string(), Drawing(file).ToPng()}};
    }
    std::vector<std::uint8_t> bytes = Files::Read(file.string());
    if (file.extension() == ".json")  // tells of a slip of the pen before the game does
        Json::Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, file.string());
    std::vector<ZipEntry> entries{{name, std::move(bytes)}};
    const bool isSound = file.extension() == ".ogg" || file.extension() == ".wav";
    if (isSound && file.parent_path().filename() == "voices")
        entries.push_back({fs::path(name).replace_extension(".bytes").string(), LevelsOf(entries[0])});
    return entries;
}

}  // namespace

std::vector<fs::path> SourcesOf(const fs::path& folder) {
    std::vector<fs::path> sources{folder};
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".redraw")
            std::ranges::move(DrawingsOf(entry.path()), std::back_inserter(sources));
    return sources;
}

Output::Bytes PackBundle(const fs::path& folder, const std::vector<fs::path>& paths) {
    std::vector<ZipEntry> entries;
    std::map<std::string, fs::path> names;
    for (const fs::path& path : paths) {
        const std::string file = path.filename().string();
        if (file != Lower(file)) throw FormatError(path.string() + ": file names are lower case");
        const auto [other, isNew] = names.emplace(file, path);
        if (!isNew) throw FormatError(path.string() + ": the name is taken by " + other->second.string());

        std::ranges::move(EntriesOf(path, path.lexically_relative(folder).string()),
                          std::back_inserter(entries));
    }
    return WriteZip(entries);
}

Output::Bytes PackBundle(const fs::path& folder) {
    std::vector<fs::path> paths;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) paths.push_back(entry.path());
    std::sort(paths.begin(), paths.end());  // folders come in no order
    return PackBundle(folder, paths);
}

void BuildBundles(const fs::path& source, Output& output) {
    for (const auto& entry : fs::directory_iterator(source))
        if (entry.is_directory())
            output.AddAll({entry.path().filename().string() + ".bundle"}, SourcesOf(entry.path()),
                          [&] { return std::vector<Output::Bytes>{PackBundle(entry.path())}; });
}
