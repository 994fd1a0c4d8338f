/*
 * Compiles window texts and scenes into a table of scripts and one table of texts for each
 * language. One compiler goes through all of it, and the order counts: window texts, BeginStory,
 * the names of the media, then the scenes. BuildTextKeys compiles the window texts in the same
 * way, but only writes out their keys.
 */
#include "tools/build_content/scenes.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "engine/base/json.h"
#include "tools/scene_compiler/game_builtins.h"
#include "tools/scene_compiler/table_writers.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;
using namespace mirelane;

namespace {

const std::vector<std::string> languages{"en", "ja", "sc", "tc"};

/// In the order that the numbers of their texts go by: first those that `order.json` lists.
std::vector<fs::path> SceneFiles(const fs::path& folder) {
    std::vector<fs::path> files = FilesIn(folder, ".scene");
    const fs::path orderFile = folder / "order.json";
    if (!fs::exists(orderFile)) return files;
    const Json order = ReadJson(orderFile);
    // All before `rest` has its final place.
    auto rest = files.begin();
    for (const Json& name : order.Items()) {
        // Looks only from `rest` on, so a name that is listed twice isn't found again.
        const auto file = std::find(rest, files.end(), folder / (name.AsString() + ".scene"));
        if (file == files.end()) name.Fail("there is no such file, or it is listed twice");
        // Moves the file forward and keeps the others in order. With a, b, c, d and a list of c, b
        // this gives c, a, b, d and then c, b, a, d.
        std::rotate(rest++, file, file + 1);
    }
    return files;
}

SceneCompiler CompileWindowTexts(const fs::path& folder) {
    SceneCompiler compiler = GameCompiler(languages);
    for (const fs::path& file : FilesIn(folder, ".texts"))
        compiler.CompileWindowTexts(Files::ReadText(file.string()), file.string());
    return compiler;
}

}  // namespace

void BuildScenes(const fs::path& source, Output& output) {
    const fs::path content = source.parent_path(), windowTexts = content / "texts";
    const fs::path archives = content / "archives", movies = content / "movies";
    // The scripts come first and then the languages, the same order in which the tables are
    // returned below.
    std::vector<fs::path> files{"tables/story.scenes"};
    for (const std::string& language : languages) files.push_back("tables/story." + language);

    // The archives and movies count as sources because their file names go into the compiler.
    output.AddAll(files, {source, windowTexts, archives, movies, GameLibrary()}, [&] {
        SceneCompiler compiler = CompileWindowTexts(windowTexts);
        compiler.BeginStory();
        // Pictures and sounds are known without their extension, movies with it.
        for (const fs::path& file : FilesBelow(archives))
            compiler.picturesAndSounds.names.insert(file.stem());
        for (const fs::path& file : FilesBelow(movies)) compiler.movies.names.insert(file.filename());
        for (const fs::path& file : SceneFiles(source))
            compiler.Compile(Files::ReadText(file.string()), file.string());
        std::vector<Bytes> tables{WriteKeyedTextTable(compiler.scripts)};
        for (const auto& texts : compiler.texts) tables.push_back(WriteStringTable(texts));
        return tables;
    });
}

void BuildTextKeys(const fs::path& source, Output& output) {
    // The compiler's builtins come from the game, so its library counts as a source.
    output.Add("texts.bundle", {source, GameLibrary()}, [&] {
        const SceneCompiler compiler = CompileWindowTexts(source);
        std::string prefab = "{\"SystemTexts\": {\"keys\": [\n";
        for (const std::string& key : compiler.keys) prefab += "    \"" + key + "\",\n";
        prefab += "]}}\n";
        return WriteZip(std::vector<ZipEntry>{{"texts.json", {prefab.begin(), prefab.end()}}});
    });
}
