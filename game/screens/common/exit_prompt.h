#pragma once

#include "game/ui/ui_item_event.h"

namespace mirelane {

/// What the events of a back button come to. Going down on it, as East does too, arms the way out and the
/// screen shows its prompt; letting go takes it, and leaving the button first takes it back. What went down
/// before the button was heard, as to close a part of the screen, takes nothing more.
class ExitPrompt {
public:
    enum class Answer { Nothing, Arm, Disarm, Close };

    /// Once armed, any further event of the button closes, but for a drag.
    bool impatient = true;
    /// A click counts as a release does.
    bool takesClicks = true;

    bool IsArmed() const { return armed; }
    void Disarm() { armed = false; }
    bool IsWayBack(UiEventKind code) const {
        return code == UiEventKind::PointerUp || (takesClicks && code == UiEventKind::Click);
    }

    Answer Hear(UiEventKind code) {
        if (!armed && code == UiEventKind::PointerDown) {
            armed = true;
            return Answer::Arm;
        }
        if (!armed || code == UiEventKind::Drag) return Answer::Nothing;
        const bool leaves = code == UiEventKind::PointerExit;
        if (!leaves && !impatient && !IsWayBack(code)) return Answer::Nothing;
        armed = false;
        return leaves ? Answer::Disarm : Answer::Close;
    }

private:
    bool armed = false;
};

}  // namespace mirelane
