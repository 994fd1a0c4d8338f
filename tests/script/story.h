#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/script/script_runtime.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace mirelane {

/// Scenes from their sources, run by a runtime whose built-ins only write down what they are asked.
struct Story {
    explicit Story(std::string_view source, std::vector<int> stackSizes = {0, 0});

    /// Starts thread 0, or another one, with one of the scenes.
    void Start(int thread = 0, std::size_t scene = 0, std::string_view label = "");
    /// Runs so many frames, and gives what was said in them.
    std::string Play(int frames = 1);

    SceneCompiler compiler;
    std::unique_ptr<ScriptRuntime> runtime;

    static std::string said;                   // with blanks between
    static int patience;                       // how often Ask has no answer yet
    static int selection;                      // what the player answers
    static std::function<void()> whatHappens;  // when a script calls Happen
};

/// What the statements of a scene say from beginning to end, or "endless".
std::string Say(const std::string& statements);

}  // namespace mirelane
