#pragma once

#include "game/script/script_builtin.h"

// Particle effects on the stage.
namespace mirelane {

/// A new effect appears in the slot with the next line: a prefab out of a bundle, as if it had run for some
/// seconds already. The one that was there runs on until `LoopEffect` of all ends it, and no save holds it.
/// For the layer see EffectSpawnRequest.
struct AttachObjectEffect {
    static void Execute(int slot, int kind, const std::string& bundle, const std::string& prefab,
                        float prewarm, int layer);
    static Flow DryRun(int slot, int kind, const std::string& bundle, const std::string& prefab,
                       float prewarm, int layer);
};

// A slot below 0 stands for all effects.

struct PauseEffect {
    static void Execute(int slot, bool pause);
};
/// Beware: on hides the effect with the next transition. Off lets it play out.
struct LoopEffect {
    static void Execute(int slot, bool loop);
};

}  // namespace mirelane
