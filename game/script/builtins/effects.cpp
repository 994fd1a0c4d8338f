/*
 * Passes the scripts' calls for particle effects on to `EffectController`. An effect needs both a
 * bundle and a prefab name; if one is empty, nothing is spawned.
 */
#include "game/script/builtins/effects.h"

#include "game/core/system_api.h"
#include "game/effects/particles/effect_controller.h"

namespace mirelane {

void AttachObjectEffect::Execute(int slot, int kind, const std::string& bundle, const std::string& prefab,
                                 float prewarm, int layer) {
    if (!bundle.empty() && !prefab.empty())
        EffectController::SpawnOnObject(slot, {kind, bundle, prefab, prewarm, layer});
}
Flow AttachObjectEffect::DryRun(int, int, const std::string& bundle, const std::string& prefab, float, int) {
    // These cases come first, so that no bundle is loaded for them. Otherwise the dry run repeats
    // until `Preload` reports the bundle ready.
    const bool done = SystemApi::IsFastForward() || bundle.empty() || prefab.empty();
    return done || EffectController::Preload(bundle) ? Flow::Next : Flow::Retry;
}

void PauseEffect::Execute(int slot, bool pause) { EffectController::SetPaused(slot, pause); }
void LoopEffect::Execute(int slot, bool loop) { EffectController::SetLooping(slot, loop); }

}  // namespace mirelane
