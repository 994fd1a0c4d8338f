#pragma once

#include "game/core/game_api.h"
#include "game/core/system_api.h"
#include "tests/support/engine_test.h"

namespace mirelane {

/// A running story without a screen. Its scripts can call all that the game's can, and Note, NoteFloat and
/// NoteText, which write down what they found out.
class BuiltinTest : public EngineTest {
public:
    /// Thread 0 begins these statements, in place of whatever story runs.
    static void Begin(const std::string& statements);
    /// What was noted since the last time.
    static std::string TakeNotes();

protected:
    BuiltinTest();

    template <class T>
    static T& Add() {
        return GameObject::New(std::string(TypeOf<T>().name)).AddComponent<T>();
    }

    /// Has thread 0 run these statements to their first wait. Gives what they note.
    std::string Run(const std::string& statements);
    /// The same for the next frames.
    std::string RunOn(int frames = 1, float delta = 1.0f / 60);
    static bool IsRunning() { return GameApi::GetRuntime()->IsThreadRunning(0); }

    Ref<SystemCore> core;

private:
    Owned<GameObject> scene;
};

}  // namespace mirelane
