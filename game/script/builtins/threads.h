#pragma once

#include "game/script/script_builtin.h"

// How a script thread waits, and how it rules over others.
namespace mirelane {

struct WaitFrame {
    static Flow Execute() { return Flow::EndFrame; }
};
/// Scripts give a number that means nothing.
struct YieldFrame {
    static Flow Execute(int) { return Flow::EndFrame; }
};
struct YieldFrameAlt : YieldFrame {};

struct WaitTime {
    static Flow Execute(ScriptArgs& args, float seconds, bool unscaled);
};
/// The story waits at its line until the voice has ended and the time is over. From then on, each further
/// voice on that channel holds the thread, too.
struct WaitVoiceAndTime {
    static Flow Execute(ScriptArgs& args, int voice, float seconds);
};
/// For one of: 0 the change of the picture, 1 the interface, 2 a frame, 3 another thread's StopScriptThread,
/// 4 the text of the line.
struct WaitThreadCondition {
    static Flow Execute(ScriptArgs& args, int condition);
};
/// Until no entry of that kind is busy; below 0, none at all.
struct WaitNameEntry {
    static Flow Execute(int kind);
};

// Below 0: all threads.

struct StopScriptThread {
    static void Execute(int thread);
};
struct ResumeScriptThread {
    static void Execute(int thread);
};
struct PauseScriptThread {
    static void Execute(int thread);
};

struct GetFrameTime {
    static constexpr bool onlyReads = true;
    static float Execute();
};

}  // namespace mirelane
