/*
 * Packs folders of files into zip bundles. EntriesOf turns each file into no, one or several
 * entries, in parallel, and PackBundle joins them in the order of the paths while it looks for
 * names that clash. SourcesOf lists what a bundle depends on, so that Output can tell when to pack
 * it again.
 */
#include "tools/build_content/bundles.h"

#include <algorithm>
#include <map>

#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "tools/build_content/portraits.h"
#include "tools/build_content/redrawn.h"
#include "tools/build_content/voice_levels.h"
#include "tools/support/in_parallel.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

/// What a file becomes in its bundle: mostly itself.
std::vector<ZipEntry> EntriesOf(const fs::path& file, const std::string& name) {
    if (file.extension() == ".portrait") return DrawPortrait(file);
    if (file.extension() == ".redraw") return Redraw(file);
    if (file.extension() == ".svg") {
        // The `.portrait` file beside it draws this one: `face.svg` next to `face.portrait` adds
        // nothing by itself.
        if (fs::exists(fs::path(file).replace_extension(".portrait"))) return {};
        const Drawing drawing(file);
        if (drawing.Has("mouth0"))
            throw FormatError(file.string() + ": a face that moves needs its .portrait");
        return {{fs::path(name).replace_extension(".png").string(), drawing.ToPng()}};
    }
    if (file.extension() == ".json") ReadJson(file);  // tells of a slip of the pen before the game does
    std::vector<ZipEntry> entries{{name, Files::Read(file.string())}};
    // A sound directly in a folder `voices` gets a second entry: `voices/hello.ogg` brings
    // `voices/hello.bytes` along.
    const bool isSound = file.extension() == ".ogg" || file.extension() == ".wav";
    if (isSound && file.parent_path().filename() == "voices")
        entries.push_back({fs::path(name).replace_extension(".bytes").string(), LevelsOf(entries[0])});
    return entries;
}

}  // namespace

std::vector<fs::path> SourcesOf(const fs::path& folder) {
    // Output looks through the whole folder for the newest time, so only what lies elsewhere has
    // to be added.
    std::vector<fs::path> sources{folder};
    for (const fs::path& file : FilesBelow(folder)) {
        if (file.extension() == ".redraw") std::ranges::move(DrawingsOf(file), std::back_inserter(sources));
        // The portrait's definition is written by the game's code.
        if (file.extension() == ".portrait") sources.push_back(GameLibrary());
    }
    return sources;
}

Output::Bytes PackBundle(const fs::path& folder, const std::vector<fs::path>& paths) {
    for (const fs::path& path : paths) {
        const std::string file = path.filename().string();
        if (file != Lower(file)) throw FormatError(path.string() + ": file names are lower case");
    }
    const auto entriesOf = [&](const fs::path& path) {
        return EntriesOf(path, path.lexically_relative(folder).string());
    };
    std::vector<ZipEntry> entries;
    std::map<std::string, fs::path> sources;  // by the name in the bundle, whatever its folder
    auto path = paths.begin();
    // The results come in the order of the paths, so `path` moves along with them and names the
    // file behind each entry.
    for (std::vector<ZipEntry>& some : InParallel(paths, entriesOf)) {
        for (const ZipEntry& entry : some) {
            const std::string name = fs::path(entry.name).filename().string();
            // A name that is taken keeps its first file, which the error then tells of. `x/a.png`
            // clashes with `y/a.png`, and also with `y/a.svg`, which becomes `a.png`.
            const auto [other, isNew] = sources.emplace(name, *path);
            if (!isNew)
                throw FormatError(path->string() + ": the name " + name + " is taken by " +
                                  other->second.string());
        }
        std::ranges::move(some, std::back_inserter(entries));
        ++path;
    }
    return WriteZip(entries);
}

Output::Bytes PackBundle(const fs::path& folder) { return PackBundle(folder, FilesBelow(folder)); }

void BuildBundles(const fs::path& source, Output& output) {
    InParallel(FoldersIn(source), [&](const fs::path& folder) {
        // Its name never reaches Output, so RemoveOthers deletes a bundle that an earlier build
        // left.
        if (IsEmptyFolder(folder)) return;
        output.Add(folder.filename().string() + ".bundle", SourcesOf(folder),
                   [&] { return PackBundle(folder); });
    });
}
