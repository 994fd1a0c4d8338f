#pragma once

#include "game/script/script_builtin.h"

// Movies on the stage: in the slot of an actor for them, see ReplaceObject. In any other slot nothing
// happens.
namespace mirelane {

/// A file of the movies' folder, or else out of the stage's archive.
struct PrepareMovie {
    static void Execute(int slot, const std::string& name);
    static void DryRun(int slot, const std::string& name);
};
/// Once for mode 1, again and again for 2. Waits until the movie is prepared.
struct PlayMovie {
    static Flow Execute(int slot, int mode, bool partNames);
};
/// What ends the movie early, see MovieCue; only once it is prepared.
struct AddMovieCue {
    static void Execute(int slot, int trigger, float fadeTime, int way);
};
/// 1 fades it out, 2 turns it black; any other way just ends it.
struct StopMovie {
    static void Execute(int slot, float fadeTime, int way);
};
/// Waits for its end, and gives the way in which it was stopped.
struct FinishObjectMovie {
    static std::optional<int> Execute(int slot);
};

}  // namespace mirelane
