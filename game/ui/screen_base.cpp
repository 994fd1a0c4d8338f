#include "game/ui/screen_base.h"

namespace mirelane {

void ScreenBase::FindItemGroup() {
    itemGroup = GetComponent<UiItemGroup>();
    const GameObject* parent = gameObject->Parent();
    if (!itemGroup && parent) itemGroup = parent->GetComponent<UiItemGroup>();
    busy = true;
}

bool ScreenBase::CanAcceptInput() const {
    if (UiPageManager::IsPointerHeld() || !itemGroup) return false;
    const auto page = itemGroup->GetOwnerPage();
    return page && !page->focusedItem && page->AcceptsInput();
}

Ref<UiPointerOwner> ScreenBase::GetFirstActiveItem() const {
    return itemGroup ? itemGroup->GetFirstActiveItem() : nullptr;
}

void ScreenBase::RebuildItemMaps() {
    if (!itemGroup) return;
    itemGroup->BuildItemMap();
    if (const auto page = itemGroup->GetOwnerPage()) page->BuildItemMap();
}

}  // namespace mirelane
