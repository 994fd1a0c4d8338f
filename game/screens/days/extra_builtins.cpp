/*
 * Gives scripts two calls, one that works the backdrop and one that books the chosen card, and
 * registers them with the story's runtime once the game's layer flag is up.
 */
#include "game/screens/days/extra_builtins.h"

#include <cstdint>

#include "engine/tasks/waits.h"
#include "game/audio/sound_api.h"
#include "game/core/game_api.h"
#include "game/core/game_state_controller.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"

namespace mirelane {
namespace {

const Registered<ExtraBuiltinInstaller> registeredExtraBuiltinInstaller;

constexpr ScriptBuiltin extraBuiltins[]{
    StackBuiltin<BackdropBuiltin>(10'000),
    StackBuiltin<VariableMoveBuiltin>(10'001),
};

}  // namespace

bool BackdropBuiltin::Execute(Mode mode, float fadeTime) {
    if (mode == Mode::Hide) MenuBackdrop::Hide(fadeTime);
    if (mode == Mode::Show) {
        MenuBackdrop::ShowFixed(fadeTime);
        SoundApi::StopAll(fadeTime);
    }
    // Only Ask can answer true; Hide and Show return false whatever the backdrop does.
    return mode == Mode::Ask && MenuBackdrop::IsShown();
}

void VariableMoveBuiltin::Execute() {
    VariableTable* variables = SystemManager::GetVariableTable();
    if (!variables) return;
    const int target = variables->GetInt(choiceIndexVariable);
    const std::int64_t value = variables->GetLong(choiceValueVariable);
    // Both are cleared even if nothing gets booked, so a second call finds 0 and writes nothing.
    // The values were read before, as the booking below still needs them.
    variables->SetInt(choiceIndexVariable, 0);
    variables->SetLong(choiceValueVariable, 0);
    if (target > 0 && value > 0) variables->SetLong(target, value);
}

std::span<const ScriptBuiltin> ExtraBuiltinInstaller::Entries() { return extraBuiltins; }

Task<> ExtraBuiltinInstaller::RegisterAsync() {
    co_await Until([] { return GameApi::GetLayerFlag(); });
    With<GameStateController>([](GameStateController& story) {
        // Without a runtime nothing is registered, and the task doesn't try again.
        if (!story.runtime) return;
        for (const ScriptBuiltin& builtin : Entries()) story.runtime->Register(builtin);
    });
}

}  // namespace mirelane
