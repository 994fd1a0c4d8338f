/*
 * Draws the time that is left as a line, whose width is the given share, held between 0 and 1, of
 * the length measured in Awake.
 */
#include "game/message/choices/script_window_value.h"

#include "game/message/choices/script_window_step_holder.h"

namespace mirelane {

static const Registered<ScriptWindowValue> registeredScriptWindowValue;
static const Registered<ScriptWindowStepHolder> registeredScriptWindowStepHolder;

void ScriptWindowValue::Awake() { fullLength = Require(line, *this, "line")->Size().x; }

void ScriptWindowValue::SetValue(float newValue) {
    value = newValue;
    changed = true;
    line->SetSize(0, Clamp01(value) * fullLength);
}

}  // namespace mirelane
