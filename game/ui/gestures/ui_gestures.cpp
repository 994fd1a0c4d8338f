/*
 * Ties the gesture relays beside a page owner to its reports, and hands them each press, release
 * and cancellation.
 */
#include "game/ui/gestures/ui_gestures.h"

namespace mirelane {

void UiGestures::FindBeside(UiPageOwner& owner) {
    const auto find = [&]<class Relay>(Ref<Relay>& relay, UiEventKind kind) {
        relay = owner.GetComponent<Relay>();
        // A missing relay stays null, and the methods below pass over it.
        if (!relay) return;
        // The kind is copied because the callback outlives this call.
        relay->callback = Bind(&owner, [&owner, kind](UiItemEventRelay& made) {
            owner.Report(kind, {.position = made.currentPosition,
                                .pressPosition = made.startPosition,
                                .type = PointerType::Mouse});
        });
    };
    find(tap, UiEventKind::Tap);
    find(swipe, UiEventKind::Swipe);
    find(hold, UiEventKind::Hold);
}

void UiGestures::Press(const PointerEvent& event) const {
    if (tap) tap->OnPress(event);
    if (swipe) swipe->OnPress(event);
    if (hold) hold->OnPress(event);
}

void UiGestures::Release(const PointerEvent& event) const {
    if (tap) tap->OnRelease(event);
    if (swipe) swipe->OnRelease(event);
    if (hold) hold->OnRelease(event);
    // Asked only after the swipe has had its release, so that the whole press counts; a swipe then
    // cancels the tap.
    if (tap && swipe && swipe->recognised) tap->Cancel();
}

void UiGestures::Cancel() const {
    if (tap) tap->Cancel();
    if (swipe) swipe->Cancel();
    if (hold) hold->Cancel();
}

}  // namespace mirelane
