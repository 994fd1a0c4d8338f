/*
 * Reads source files token by token and collects scripts, shared blocks and numbered texts in the
 * compiler's members, so that several files add to one result. Statements are left to a
 * SceneParser, which takes text numbers and flag banks from here. Window texts must come first,
 * then BeginStory, then the scenes: a text's number is its place in the lists, and BeginStory sets
 * their length.
 */
#include "tools/scene_compiler/scene_compiler.h"

#include <algorithm>
#include <ranges>

#include "engine/base/text.h"
#include "tools/scene_compiler/scene_parser.h"

namespace mirelane {

void SceneCompiler::Compile(std::string_view source, std::string_view fileName) {
    SceneTokens tokens(source, fileName);
    while (IsAtText(tokens)) TakeText(tokens);
    while (!tokens.IsAt(SceneTokens::Kind::End)) {
        if (tokens.Accept("shared")) {
            KeepShared(tokens);
            continue;
        }
        tokens.Expect("scene");
        // Looked at before the token is taken, so that the message points at the name.
        if (std::ranges::count(std::views::keys(scripts), tokens.Word()))
            tokens.Fail("a name that no other scene has");
        const std::string name = tokens.Take(SceneTokens::Kind::Name, "the scene's name");
        scripts.emplace_back(name, SceneParser(*this, tokens, name).Parse());
    }
}

void SceneCompiler::KeepShared(SceneTokens& tokens) {
    if (shared.contains(tokens.Word())) tokens.Fail("a name that nothing else is shared under");
    const std::string name = tokens.Take(SceneTokens::Kind::Name, "a name for what is shared");
    if (!tokens.IsAt("{")) tokens.Fail("{");
    // Stores a copy of the reader as it stands at the brace; a later use reads the block from
    // there.
    shared.emplace(name, tokens);
    tokens.SkipGroup("{", "}");
}

void SceneCompiler::CompileWindowTexts(std::string_view source, std::string_view fileName) {
    const auto isOfKey = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '.' || c == '-' || c == '_';
    };
    SceneTokens tokens(source, fileName);
    while (!tokens.IsAt(SceneTokens::Kind::End)) {
        if (TextCount() == firstStoryText)
            tokens.Fail(Format("at most {0} texts in all windows", firstStoryText));
        if (!std::ranges::all_of(tokens.Word(), isOfKey))
            tokens.Fail("a key of small letters, digits, ., _ and -");
        if (std::ranges::count(keys, tokens.Word())) tokens.Fail("a key that no other text has");
        keys.push_back(tokens.Take(SceneTokens::Kind::Text, "a key in quotation marks"));
        TakeText(tokens);
    }
}

void SceneCompiler::BeginStory() {
    // Fills up with empty texts: after 120 window texts, 120 to 1999 are empty and the story
    // begins at 2000.
    for (auto& ofLanguage : texts) ofLanguage.resize(firstStoryText);
}

bool SceneCompiler::IsAtText(const SceneTokens& tokens) const {
    // The language's name alone is not enough, as a variable could be called the same.
    return tokens.IsAt(languages[0]) && tokens.IsAt(SceneTokens::Kind::Text, 1);
}

int SceneCompiler::TakeText(SceneTokens& tokens) {
    constexpr int readMarksOfGame = 10000;
    if (TextCount() == readMarksOfGame)
        tokens.Fail(Format("at most {0} texts in all scenes", readMarksOfGame));
    // One text goes into each list, which keeps its number the same in all languages.
    for (std::size_t i = 0; i < languages.size(); ++i) {
        tokens.Expect(languages[i]);
        texts[i].push_back(tokens.Take(SceneTokens::Kind::Text, "the text in " + languages[i]));
    }
    return TextCount() - 1;
}

int SceneCompiler::TakeFlagBank(const SceneTokens& tokens) {
    constexpr int flagBanksOfGame = 64;
    if (flagBanks == flagBanksOfGame)
        tokens.Fail(Format("at most {0} questions in all scenes", flagBanksOfGame));
    return flagBanks++;
}

}  // namespace mirelane
