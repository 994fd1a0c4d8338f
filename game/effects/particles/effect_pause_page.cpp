/*
 * Pauses the game and its effects together when the page's group is initialised, and lets both go
 * on when it is released.
 */
#include "game/effects/particles/effect_pause_page.h"

#include "game/core/game_main.h"
#include "game/effects/particles/effect_controller.h"

namespace mirelane {

static const Registered<EffectPausePage> registeredEffectPausePage;

void PauseStage(bool pause) {
    GameMain::SetPaused(pause);
    EffectController::PauseAll(pause);
}

void EffectPausePage::Initialise() {
    ControllerGroup::Initialise();
    PauseStage(true);
}

void EffectPausePage::Release() {
    ControllerGroup::Release();
    controller = {};
    PauseStage(false);
}

}  // namespace mirelane
