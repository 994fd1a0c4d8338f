#include "tools/scene_compiler/scene_compiler.h"

#include "engine/base/text.h"
#include "tools/scene_compiler/scene_parser.h"

namespace mirelane {

void SceneCompiler::Compile(std::string_view source, std::string_view fileName) {
    SceneTokens tokens(source, fileName);
    while (IsAtText(tokens)) TakeText(tokens);
    while (!tokens.IsAt(SceneTokens::Kind::End)) {
        tokens.Expect("scene");
        const std::string name = tokens.Take(SceneTokens::Kind::Name, "the scene's name");
        scripts.emplace_back(name, SceneParser(*this, tokens).Parse());
    }
}

bool SceneCompiler::IsAtText(const SceneTokens& tokens) const {
    return tokens.IsAt(languages[0]) && tokens.IsAt(SceneTokens::Kind::Text, 1);
}

int SceneCompiler::TakeText(SceneTokens& tokens) {
    constexpr int readMarksOfGame = 10000;
    if (TextCount() == readMarksOfGame)
        tokens.Fail(Format("at most {0} texts in all scenes", readMarksOfGame));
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
