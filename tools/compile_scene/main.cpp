/*
 * Turns scene sources into one table of scripts and one table of texts for each language. A single
 * compiler takes in the sources one after another, and its tables are written only after the last,
 * so a source that throws ends the run before the first output.
 */
#include <iostream>
#include <vector>

#include "engine/assets/files.h"
#include "tools/scene_compiler/game_builtins.h"
#include "tools/scene_compiler/table_writers.h"

using namespace mirelane;

constexpr auto usage = R"(compile_scene LANGUAGES OUTPUT SOURCE...

    compile_scene en,ja build/story harbour.scene ferry.scene

makes build/story.scenes with all scenes, and build/story.en and build/story.ja with their texts. Texts are numbered in
the order of the sources.
)";

// Begins with one empty part and opens another at each comma, so "en,ja" gives two parts and an
// empty list gives one empty name.
static std::vector<std::string> Split(std::string_view list) {
    std::vector<std::string> parts(1);
    for (char c : list) {
        if (c == ',') {
            parts.emplace_back();
        } else {
            parts.back() += c;
        }
    }
    return parts;
}

int main(int count, char** arguments) try {
    if (count < 4) {
        std::cerr << usage;
        return 2;
    }
    const std::vector<std::string> languages = Split(arguments[1]);
    const std::string output = arguments[2];
    SceneCompiler compiler = GameCompiler(languages);
    for (int i = 3; i < count; ++i) compiler.Compile(Files::ReadText(arguments[i]), arguments[i]);
    Files::Write(output + ".scenes", WriteKeyedTextTable(compiler.scripts));
    for (std::size_t i = 0; i < languages.size(); ++i)
        Files::Write(output + "." + languages[i], WriteStringTable(compiler.texts[i]));
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
