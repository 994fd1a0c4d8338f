#pragma once

#include "game/ui/ui_item_event.h"

namespace mirelane {

/// What the events of a back button come to. Going down on it, as East does too, arms the way out and the
/// screen shows its prompt; letting go takes it.
class ExitPrompt {
public:
    enum class Answer { Nothing, Arm, Close };

    /// Once armed, any further event of the button closes.
    bool impatient = true;
    /// A click counts as a release does.
    bool takesClicks = true;

    bool IsArmed() const { return armed; }
    void Disarm() { armed = false; }
    bool IsWayBack(UiEventKind code) const {
        return code == UiEventKind::PointerUp || (takesClicks && code == UiEventKind::Click);
    }

    Answer Hear(UiEventKind code) {
        if (IsWayBack(code) || (armed && impatient)) {
            armed = false;
            return Answer::Close;
        }
        if (code != UiEventKind::PointerDown) return Answer::Nothing;
        armed = true;
        return Answer::Arm;
    }

private:
    bool armed = false;
};

}  // namespace mirelane
