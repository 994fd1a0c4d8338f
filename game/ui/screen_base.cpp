/*
 * Ties a screen to its item group and answers, from that group and its page, whether the player
 * may act; overlapping input guards share one count, so input returns with the last.
 */
#include "game/ui/screen_base.h"

namespace mirelane {

ScreenBase::InputGuard::InputGuard(ScreenBase& owner) : screen(&owner) {
    ++owner.inputGuards;
    UiPageManager::SetMenuInputEnabled(false);
}

ScreenBase::InputGuard::~InputGuard() {
    // A screen that is gone has no count left to ask, so input comes back at once.
    if (!screen || --screen->inputGuards == 0) UiPageManager::SetMenuInputEnabled(true);
}

void ScreenBase::FindItemGroup() {
    itemGroup = GetComponent<UiItemGroup>();
    const GameObject* parent = gameObject->Parent();
    if (!itemGroup && parent) itemGroup = parent->GetComponent<UiItemGroup>();
    // Set whether or not a group was found, so IsOpen is true from here on.
    busy = true;
}

bool ScreenBase::CanAcceptInput() const {
    if (IsAtWork() || UiPageManager::IsPointerHeld() || !itemGroup) return false;
    const auto page = itemGroup->GetOwnerPage();
    return page && !page->focusedItem && page->AcceptsInput();
}

bool ScreenBase::IsOwnerPageHidden() const { return itemGroup && itemGroup->OwnerPageAcceptsInput(); }

Ref<UiPointerOwner> ScreenBase::GetFirstActiveItem() const {
    return itemGroup ? itemGroup->GetFirstActiveItem() : nullptr;
}

void ScreenBase::RebuildItemMaps(bool skipScan) {
    if (!itemGroup) return;
    itemGroup->BuildItemMap(skipScan);
    if (const auto page = itemGroup->GetOwnerPage()) page->BuildItemMap();
}

}  // namespace mirelane
