#pragma once

#include "engine/scene/game_object.h"
#include "game/ui/ui_item_event.h"

namespace mirelane {

/// The way out by a back button, and what is shown while that is down. Going down on it, as East does too,
/// arms it; letting go takes it, and leaving the button first takes it back. What went down before the button
/// was heard, as to close a part of the screen, takes nothing more.
class ExitPrompt {
public:
    enum class Answer { Nothing, Arm, Disarm, Close };

    /// Once armed, any further event of the button closes, but for a drag and for leaving the button.
    bool impatient = true;
    /// A click counts as a release does.
    bool takesClicks = true;

    /// At the start: hides what it shows from now on, while it is armed and as the screen closes.
    void Bind(const Ref<GameObject>& object) {
        prompt = object;
        prompt->SetActive(false);
    }

    bool IsArmed() const { return armed; }
    void Disarm() { armed = false; }
    bool IsWayBack(UiEventKind code) const {
        return code == UiEventKind::PointerUp || (takesClicks && code == UiEventKind::Click);
    }

    Answer Hear(UiEventKind code) {
        if (!armed && code == UiEventKind::PointerDown) {
            armed = true;
            prompt->SetActive(true);
            return Answer::Arm;
        }
        if (!armed || code == UiEventKind::Drag) return Answer::Nothing;
        const bool leaves = code == UiEventKind::PointerExit;
        if (!leaves && !impatient && !IsWayBack(code)) return Answer::Nothing;
        armed = false;
        if (leaves) prompt->SetActive(false);
        return leaves ? Answer::Disarm : Answer::Close;
    }

private:
    bool armed = false;
    Ref<GameObject> prompt;
};

}  // namespace mirelane
