#include "game/ui/resting_pointer.h"

#include "engine/base/clock.h"
#include "engine/interface/raycaster.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

void RestingPointer::Follow(Vector2 position, bool scrolls, bool presses) {
    // A list glides on after the wheel has stopped, and a hand may be there before what slides in.
    constexpr float glideSeconds = 0.3f;
    // Once it has left its place it moves until it stands still.
    moves = moves ? position != place : Length(position - place) >= reach;
    const auto hit = Raycaster::HitTest(moves ? position : place).object;
    const Ref<UiPageOwner> now = hit ? hit->FindAbove<UiPageOwner>() : nullptr;
    const bool brings = moves || scrolls || Clock::Now() - broughtAt < glideSeconds;
    if (moves || scrolls || presses) broughtAt = presses ? -1 : Clock::Now();
    if (presses && now != known) known = nullptr;
    if (!UiPageManager::AreRaycastersEnabled() || (now && now->ignoresShield)) {
        // What is out of reach for a while is still there, and the second hasn't begun.
        if (unseenSince) unseenSince = Clock::Now();
        return;
    }
    if (moves) place = position;
    const bool hasCome = std::exchange(under, now) != now;
    if (brings) known = now;
    if (now == known)
        unseenSince.reset();
    else if (hasCome)
        unseenSince = Clock::Now();
    if (presses) moves = false;  // it has arrived, though the hand may not be quite still yet
}

bool RestingPointer::TakesPress() {
    constexpr float seconds = 1;
    const float now = Clock::Now();
    const bool isSeen = !unseenSince || now - *unseenSince >= seconds;
    unseenSince = isSeen ? std::nullopt : std::optional(now);
    if (isSeen) known = under;
    return isSeen;
}

}  // namespace mirelane
