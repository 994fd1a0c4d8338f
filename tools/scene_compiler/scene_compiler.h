#pragma once

#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/script/script_builtin.h"
#include "tools/scene_compiler/scene_tokens.h"

namespace mirelane {

/// Turns the sources of scenes into compiled scripts, and collects the story's texts in all languages.
/// tools/compile_scene/README.md describes the language of the sources.
class SceneCompiler {
public:
    /// Sources mark their texts with the names of the languages, and give them in this order. What the scenes
    /// can call must outlive the compiler.
    SceneCompiler(std::vector<std::string> languages, std::span<const ScriptBuiltin> builtins)
        : texts(languages.size()), languages(std::move(languages)), builtins(builtins) {}

    /// Adds what a file holds. A mistake in it raises a FormatError "file:line: expected ..., found ...".
    void Compile(std::string_view source, std::string_view fileName);
    /// The same for a file of texts that windows ask for by their keys. They come before all scenes.
    void CompileWindowTexts(std::string_view source, std::string_view fileName);
    /// Leaves the numbers below `firstStoryText` to the windows, so that a new text of theirs moves no line.
    void BeginStory();
    static constexpr int firstStoryText = 2000;

    /// What `sceneNumber` stands for in the scenes that have one.
    std::map<std::string, int, std::less<>> sceneNumbers;
    /// What scenes can ask for by name, in small letters. Nobody checks the names where there are none.
    struct AssetNames {
        std::string_view kind;
        std::set<std::string, std::less<>> names = {};
    };
    AssetNames picturesAndSounds{
        "the name of a picture or a sound in content/archives, without its extension"};
    AssetNames movies{"the name of a movie in content/movies, with its extension"};

    std::vector<std::string> keys;                       // of the first texts
    std::vector<std::pair<std::string, Bytes>> scripts;  // under the scenes' names
    std::vector<std::vector<std::string>> texts;         // for each language, by number

private:
    friend class SceneParser;

    void KeepShared(SceneTokens& tokens);
    int TextCount() const { return static_cast<int>(texts[0].size()); }
    bool IsAtText(const SceneTokens& tokens) const;
    /// Adds a text that stands here in all languages, and gives its number.
    int TakeText(SceneTokens& tokens);
    /// Each question that the player answers has its own, which remembers the answers.
    int TakeFlagBank(const SceneTokens& tokens);

    std::vector<std::string> languages;
    /// Statements for several scenes, by name; each stands at its opening brace.
    std::map<std::string, SceneTokens> shared;
    int flagBanks = 0;  // that are taken
    std::span<const ScriptBuiltin> builtins;
};

}  // namespace mirelane
