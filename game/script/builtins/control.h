#pragma once

#include "game/script/script_builtin.h"

// What the player can do, and where the story goes.
namespace mirelane {

/// A bit for each button, of those that are held (0), were pressed (1), repeat (2), were released (3) or have
/// changed (4).
struct GetInputButtons {
    static int Execute(int player, int question);
};

// How the story goes on.

struct GetAdvanceModeActive {
    static bool Execute();
};
/// What the player may do: 0 the history's window, 1 only noted, 2 the backlog, 3 going on by itself, 4 any
/// input, 5 and 6 the second and the first menu, 7 going back.
struct SetAdvanceOption {
    static void Execute(int option, bool disable);
};
/// 0 stops what goes on by itself; 1 takes the player's input away, 2 gives it back.
struct SetAdvanceMode {
    static void Execute(int mode);
};
/// The second menu can't be opened. A run through the story ends here.
struct SetWindowKeyLock {
    static Flow Execute(bool lock);
};

// Entries, see NameRegistry. The flag only counts on a run through the story, which mode 1 ends.
struct StartNameEntry {
    static Flow Execute(int kind, const std::string& name, int value, bool flag, int mode);
};

// Other scripts, by the scene's name and a label in it.

/// Another thread begins the scene, unless it runs.
struct ApplyRecordToSlot {
    static void Execute(int thread, const std::string& scene, const std::string& label);
};
/// This thread goes on with another scene, on an empty stage if wanted.
struct ChangeScriptRecord {
    static Flow Execute(ScriptArgs& args, const std::string& scene, const std::string& label,
                        bool clearStage);
    static Flow DryRun(std::string, std::string, bool) { return Flow::Retry; }
};
/// What looks ahead in the story stops here, until the next scene.
struct SetLookAheadHold {
    static void Execute(bool hold);
    static Flow DryRun(bool hold) { return hold ? Flow::Retry : Flow::Next; }
};

// Chance. The limits that scripts give don't count.

/// From 0 to 1.
struct RandomFloat {
    static float Execute(float, float);
};
struct RandomInt {
    static int Execute(int, int);
};

/// How the animations move that are started next.
struct SetSharedCurve {
    static Flow Execute(int curve, int mode, float duration, float delay, float parameter, float unused);
    static Flow DryRun(int, int, float, float, float, float) { return Flow::EndFrame; }
};

}  // namespace mirelane
