#include "tools/build_content/scenes.h"

#include <algorithm>

#include "engine/assets/files.h"
#include "game/script/builtins/builtin_table.h"
#include "game/script/tables/table_writers.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace fs = std::filesystem;
using namespace mirelane;

void BuildScenes(const fs::path& source, Output& output) {
    const std::vector<std::string> languages{"en", "ja"};
    std::vector<fs::path> files{"tables/story.scenes"};
    for (const std::string& language : languages) files.push_back("tables/story." + language);

    output.AddAll(files, source, [&] {
        std::vector<fs::path> scenes;
        for (const auto& entry : fs::directory_iterator(source)) scenes.push_back(entry.path());
        std::ranges::sort(scenes);  // the numbers of the texts go by it

        SceneCompiler compiler(languages, BuiltinTable());
        for (const fs::path& scene : scenes) {
            const Bytes text = engine::Files::Read(scene.string());
            compiler.Compile({reinterpret_cast<const char*>(text.data()), text.size()}, scene.string());
        }
        std::vector<Bytes> tables{WriteKeyedTextTable(compiler.scripts)};
        for (const auto& texts : compiler.texts) tables.push_back(WriteStringTable(texts));
        return tables;
    });
}
