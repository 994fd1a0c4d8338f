#pragma once

#include <span>

#include "engine/scene/component.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"
#include "game/screens/common/ui_window_id.h"
#include "game/script/script_builtin.h"

// What the scenes of the lane call to keep in step with the screens that they are chosen from.
namespace mirelane {

/// The system variables in which the hub leaves the chosen card: which variable books it, and with what.
inline constexpr int choiceIndexVariable = static_cast<int>(UiWindowId::CardVariable);
inline constexpr int choiceValueVariable = static_cast<int>(UiWindowId::CardValue);

/// Works the mist between a menu and a scene. As it closes, all that sounds dies away. `Ask` answers whether
/// it is still moving.
struct BackdropBuiltin {
    enum class Mode { Hide, Show, Ask };
    static bool Execute(Mode mode, float fadeTime);
};

/// Books the card that was chosen in the hub, if there is one, and forgets it.
struct VariableMoveBuiltin {
    static void Execute();
};

/// Beside the GameStateController: teaches its scripts these two.
class ExtraBuiltinInstaller final : public Component {
public:
    static std::span<const ScriptBuiltin> Entries();

    void Start() override { RegisterAsync(); }

private:
    Task<> RegisterAsync();
};

}  // namespace mirelane
