/*
 * Turns the item events of a few buttons into one event that carries an index. `OnItemEvent` finds
 * the sender among `views`, `HandleCode` follows pointer and drag, and `Fire` reports the press.
 * The drag flag and the frame of the last press are shared by the whole group.
 */
#include "game/screens/common/widgets/dialogue_view_group.h"

#include <string>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/animation/looks/view_component.h"
#include "game/screens/common/menu_helpers.h"

namespace mirelane {

static const Registered<DialogueViewGroup> registeredDialogueViewGroup;

void DialogueViewGroup::Describe(Description& d) {
    d.Field("views", &DialogueViewGroup::views);
    d.Field("itemEvent", &DialogueViewGroup::itemEvent);
}

void DialogueViewGroup::Awake() { view = RequireComponent<ViewComponent>(*this); }

bool DialogueViewGroup::OnItemEvent(const UiItemEventRecord& event) {
    // A sender that isn't in `views` gives null, and the false that is returned tells the caller
    // that the event wasn't for this group.
    const auto button = FindByObject(views, event.sender);
    if (button) HandleCode(*button, event.kind);
    return static_cast<bool>(button);
}

void DialogueViewGroup::HandleCode(UiThemedButton& button, UiEventKind code) {
    switch (code) {
        case UiEventKind::PointerEnter:
        case UiEventKind::PointerExit:
            for (const auto& other : views) {
                // Entering or leaving any button clears the highlight of the whole group. The
                // exchange sees to it that only those that had one are told of losing it.
                if (std::exchange(other->highlighted, false)) other->PressIfEnabled(PressCode::Deselected);
                other->SetStyle(true, true, true);
            }
            break;
        case UiEventKind::PointerDown: dragged = false; break;
        case UiEventKind::Drag: dragged = true; break;
        case UiEventKind::PointerUp:
        case UiEventKind::Submit:
        case UiEventKind::Click: {
            const bool byKey = button.pageOwner->lastBindingButton != InputButton::None;
            // A pointer that was dragged since it went down doesn't press, unless the button still
            // counts as pressed. A key press has no drag, so an old flag must not stop it.
            if (byKey || button.pressed || !dragged) Fire(button);
            break;
        }
        default: break;
    }
}

// The exchange stores the present frame and gives back the previous one. As the frame belongs to
// the group, two different buttons in one frame also count as one press.
void DialogueViewGroup::Fire(UiThemedButton& button) {
    // The release and the click that follows it are one press.
    if (std::exchange(frameOfEvent, Clock::Frame()) == Clock::Frame()) return;
    itemEvent.Invoke(button.index);
    button.Press(PressCode::Submitted);
    Log::Info("pressed " + std::to_string(button.index), this);
}

}  // namespace mirelane
