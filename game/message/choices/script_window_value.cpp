#include "game/message/choices/script_window_value.h"

namespace mirelane {

static const Registered<ScriptWindowValue> registeredScriptWindowValue;

void ScriptWindowValue::Awake() { fullLength = Require(line, *this, "line")->Size().x; }

void ScriptWindowValue::SetValue(float newValue) {
    value = newValue;
    line->SetSize(0, Clamp01(value) * fullLength);
}

}  // namespace mirelane
