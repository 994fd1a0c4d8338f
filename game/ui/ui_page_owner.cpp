/*
 * Turns what pointers and selection do to an object into events for the page manager, and ties the
 * object to the nearest page above it. The handlers in the header all end in Report, which drops
 * what the flags or a stopped item rule out and posts the rest. TryBindPage sets the page that
 * IsReachable asks.
 */
#include "game/ui/ui_page_owner.h"

#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<UiPageOwner> registeredUiPageOwner;

bool UiEventFlags::IsOn(UiEventKind kind) const { return std::ranges::find(ignored, kind) == ignored.end(); }

void UiEventFlags::Set(UiEventKind kind, bool on) {
    // Erasing first keeps a kind from being listed twice.
    std::erase(ignored, kind);
    if (!on) ignored.push_back(kind);
}

void UiEventFlags::SetAll(bool on) {
    for (int kind = 0; kind <= static_cast<int>(UiEventKind::Swipe); ++kind)
        Set(static_cast<UiEventKind>(kind), on);
}

bool UiPageOwner::IsHeldBy(const PointerEvent& pointer) const {
    const auto item = GetComponent<UiButtonItem>();
    return item ? item->AcceptsPointerButton(pointer) : pointer.button == MouseButton::Left;
}

bool UiPageOwner::IsReachable() const { return page && page->AcceptsInput(); }

void UiPageOwner::TryBindPage(UiPage& newPage) {
    int steps = 0;
    for (const Transform* at = transform; at != &newPage.root->GetTransform(); at = at->Parent()) {
        if (!at) return;
        ++steps;
    }
    // Fewer steps mean a nearer page: a root 2 steps up replaces one 5 steps up, not the reverse.
    // Unbind leaves depth as it was, so depth counts only while page is set.
    if (page && steps > depth) return;
    page = &newPage;
    depth = steps;
}

void UiPageOwner::Report(UiEventKind kind, const PointerEvent& event) {
    // What a pointer began it ends, even if the item was switched off meanwhile: else that stayed pressed.
    const bool ends = kind == UiEventKind::PointerUp || kind == UiEventKind::PointerExit;
    const auto item = GetComponent<UiButtonItem>();
    const bool isSilent = !ends && item && !item->IsRunning();
    if (!isSilent && eventFlags.IsOn(kind)) UiPageManager::PostItemEvent(*this, kind, event);
}

}  // namespace mirelane
