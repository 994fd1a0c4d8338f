/*
 * Lets a developer pick a scene object by slot and change its scale, angle, colours or display
 * values with held keys and the mouse wheel. Step runs once a frame: it moves the slot or mode,
 * lets ApplyMode edit the actor, then shows the result. The edit methods set `idle`, and
 * ShowStatus reads it, so editing must come first. Actors are looked up anew each time, since a
 * slot may be empty.
 */
#include "game/debug/debug_transform_controller.h"

#include <algorithm>
#include <array>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "game/actors/indexed_object_registry.h"
#include "game/actors/scene_object.h"
#include "game/debug/debug_overlay.h"
#include "game/debug/debug_status_display.h"
#include "game/input/input_action_registry.h"

namespace mirelane {
namespace {

constexpr int modeCount = 5;
constexpr std::string_view confirmNamedKey = "A";

Mouse MouseNow() { return Input::Now().mouse.value_or(Mouse{}); }

}  // namespace

bool DebugTransformController::Step() {
    const auto repeats = InputActionRegistry::IsRepeat;
    const bool up = repeats("Up"), down = repeats("Down"), left = repeats("Left"), right = repeats("Right");
    const bool exit = InputActionRegistry::IsPressed(DebugExitKey);

    const Ref<SceneObject> before = IndexedObjectRegistry::GetActorAt(slot);
    // Taken off before the slot can change, so that the actor left behind doesn't stay
    // highlighted.
    if (before) before->highlighted = false;
    if (up || down) {
        // Going up adds 4 instead of taking 1 away, so the remainder never turns negative: mode 0
        // goes to 4, and down from 4 leads back to 0. An empty slot keeps the mode.
        if (before) mode = static_cast<Mode>((mode + (up ? modeCount - 1 : 1)) % modeCount);
    } else if (left || right) {
        // With no slots the index stays, which also avoids a remainder by zero.
        if (const int count = IndexedObjectRegistry::GetSlotCount())
            slot = (slot + (left ? count - 1 : 1)) % count;
    } else if (exit) {
        return false;
    }

    if (const auto actor = IndexedObjectRegistry::GetActorAt(slot)) actor->highlighted = mode == SelectMode;
    ApplyMode();
    ShowStatus();
    return true;
}

void DebugTransformController::ApplyMode() {
    const Ref<SceneObject> actor = IndexedObjectRegistry::GetActorAt(slot);
    if (!actor) return;
    switch (mode) {
        case SelectMode:
            // Holding either button counts as not idle, which blanks the status text in this mode.
            idle = !MouseNow()[MouseButton::Left].held && !MouseNow()[MouseButton::Right].held;
            break;
        case ScaleMode: return EditScale(*actor);
        case RotateMode: return EditRotation(*actor);
        case ColourMode: return EditColour(*actor);
        case TimelineMode: return EditTimeline(*actor);
    }
}

// Changes the value by the wheel while the key is held, ten times as fast with the right button: a
// wheel of 120 adds 0.012, or 0.12. The result tells whether the key is held, even if the wheel
// stood still, so callers use it to stop at the first held key.
bool DebugTransformController::Turn(std::string_view key, float& value, float least, float most) {
    idle = !InputActionRegistry::IsHeld(key);
    const float divisor = MouseNow()[MouseButton::Right].held ? 1000 : 10000;
    if (!idle) value = std::clamp(value + MouseNow().wheel.y / divisor, least, most);
    return !idle;
}

void DebugTransformController::EditScale(SceneObject& actor) {
    Vector3 scale = actor.transform->LocalScale();
    // The second key is tried only if the first isn't held; otherwise its call would set `idle`
    // back to true. The infinite bounds leave the scale unlimited.
    if (!Turn(DebugEditKeyA, scale.x, -INFINITY, INFINITY)) Turn(DebugEditKeyB, scale.y, -INFINITY, INFINITY);
    actor.transform->SetLocalScale(scale);
}

void DebugTransformController::EditRotation(SceneObject& actor) {
    idle = !InputActionRegistry::IsHeld(DebugEditKeyA);
    if (!idle)
        actor.transform->SetLocalAngles(actor.transform->LocalAngles() +
                                        Vector3{0, 0, MouseNow().wheel.y / 100});
}

void DebugTransformController::EditColour(SceneObject& actor) {
    Color& colour = actor.colours.colour;
    // The pairs point into the actor itself, so Turn changes its colours in place. The first held
    // key in this order wins, and each value stays from 0 to 1.
    for (const auto& [key, value] : {std::pair{DebugEditKeyA, &colour.r},
                                     {DebugEditKeyB, &colour.g},
                                     {DebugEditKeyC, &colour.b},
                                     {DebugEditKeyD, &colour.a},
                                     {confirmNamedKey, &actor.colours.opacity}})
        if (Turn(key, *value, 0, 1)) return;
}

void DebugTransformController::EditTimeline(SceneObject& actor) {
    DisplayState& timeline = actor.displayState;
    // Set here because the toggle below doesn't go through Turn, and `idle` would otherwise keep
    // its value from an earlier frame.
    idle = true;
    if (InputActionRegistry::IsPressed(DebugEditKeyA))
        actor.SetDisplayAnimating(!timeline.IsAnimating());
    else if (!Turn(confirmNamedKey, timeline.values[0], -4, 4) &&
             !Turn(DebugEditKeyE, timeline.values[1], -4, 4) &&
             !Turn(DebugEditKeyF, timeline.values[2], 0, 1))
        return;
    // Reached only after a toggle or with an edit key held; the step of 0 lets no time pass.
    timeline.Advance(0);
}

void DebugTransformController::ShowStatus() const {
    // An empty message hides the overlay's panel, so the text is out of the way during an edit.
    if (!idle) return DebugOverlay::SetMessage("");
    const Ref<SceneObject> actor = IndexedObjectRegistry::GetActorAt(slot);
    if (!actor) return DebugOverlay::SetMessage(Format("slot {0} is empty", slot));

    const Transform& at = *actor->transform;
    const Color& colour = actor->colours.colour;
    // The order must follow the values of Mode, because the loop below marks the line whose index
    // equals the mode: mode 2 puts the arrow before the angles.
    const std::array<std::string, modeCount> lines{
        Format("slot {0}: {1} ({2}) at {3}", slot,
               actor->Resources().empty() ? "" : actor->Resources().front().FileName(), NameOf(actor->Kind()),
               at.LocalPosition()),
        Format("scale {0}", at.LocalScale()),
        Format("angles {0}", at.LocalAngles()),
        Format("colour ({0:0.000}, {1:0.000}, {2:0.000}, {3:0.000}), opacity {4}", colour.r, colour.g,
               colour.b, colour.a, actor->colours.opacity),
        "look " + actor->displayState.ToText(),
    };
    std::string text;
    for (std::size_t line = 0; line < lines.size(); ++line)
        text += Format("{0}{1}\n", DebugStatusDisplay::SelectionMarks[line == mode], lines[line]);
    DebugOverlay::SetMessage(text);
}

}  // namespace mirelane
