/*
 * Keeps a table from objects to the button items on them and passes events, the frame's display
 * step and its reset down through it. Initialise fills the table, and whoever adds items later
 * must have it built again, or events for the new ones are answered with false. The page is looked
 * up on demand and remembered, while the state table that IsIdle reads is added in BindCanvas.
 */
#include "game/ui/ui_item_group.h"

#include "engine/interface/graphic.h"
#include "engine/pictures/renderer.h"
#include "engine/tasks/waits.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<UiItemGroup> registeredUiItemGroup;

void UiItemGroup::Describe(Description& d) {
    UiButtonItem::Describe(d);
    d.Field("groupName", &UiItemGroup::groupName);
    d.Field("showsPagesBelow", &UiItemGroup::showsPagesBelow);
    d.Field("letsInputThrough", &UiItemGroup::letsInputThrough);
    d.Field("hasBackground", &UiItemGroup::hasBackground);
    d.Field("isModal", &UiItemGroup::isModal);
    d.Field("buildsDuringFade", &UiItemGroup::buildsDuringFade);
    d.Field("opensDuringFade", &UiItemGroup::opensDuringFade);
    d.Field("hasRenderers", &UiItemGroup::hasRenderers);
    d.Field("fadeInWhenBuilt", &UiItemGroup::fadeInWhenBuilt);
    d.Field("fadeInAfterClose", &UiItemGroup::fadeInAfterClose);
    d.Field("releasesAssets", &UiItemGroup::releasesAssets);
    d.Field("defaultItem", &UiItemGroup::defaultItem);
}

void UiItemGroup::BuildItemMap(bool skipScan) {
    items.Clear();
    if (skipScan) return;
    for (const auto& item : FindAllBelow<UiButtonItem>()) {
        // The group is a button item itself; in its own table it would hand events and frames to
        // itself without end.
        if (item->gameObject == gameObject) continue;
        // The latest scan wins: an item below two nested groups belongs to the one that scanned
        // last.
        item->group = this;
        items.TryAdd(item->gameObject, item);
    }
}

void UiItemGroup::InvokeCloseHook() {
    // Emptied before the call, so a callback that closes the window again finds nothing left to
    // call.
    if (const auto callback = std::exchange(closedCallback, {})) callback(*gameObject);
}

void UiItemGroup::AddCursor(const Ref<UiPointerOwner>& cursor) {
    if (cursor) cursors.push_back(cursor);
}

void UiItemGroup::SetCursor(const Ref<UiPointerOwner>& cursor) {
    cursors.clear();
    AddCursor(cursor);
}

Ref<UiPointerOwner> UiItemGroup::GetFirstActiveItem() const {
    for (const auto& cursor : cursors)
        if (cursor && cursor->gameObject->IsActiveSelf()) return cursor;
    return {};
}

bool UiItemGroup::IsCursor(const Ref<GameObject>& object) const {
    // The shield's cursor follows the pointers too, but what they do on a page above is meant for that one.
    if (const auto page = GetOwnerPage(); page && !page->IsReachableThroughAbove()) return false;
    const auto cursor = GetFirstActiveItem();
    return cursor && cursor->gameObject == object.Get();
}

Ref<UiPage> UiItemGroup::GetOwnerPage() const {
    // Only a page that was found is kept; until then each call searches again.
    if (!ownerPage) ownerPage = UiPageManager::FindPageByOwner(this);
    return ownerPage;
}

bool UiItemGroup::OwnerPageAcceptsInput() const {
    const auto page = GetOwnerPage();
    return page && page->AcceptsInput();
}

// Reads the remembered page without searching, so it is true until GetOwnerPage has found one.
bool UiItemGroup::IsOwnerPageReady() const { return !ownerPage || ownerPage->IsBuilt(); }

void UiItemGroup::SetPageInputAllowed(bool allowed) const {
    if (const auto page = GetOwnerPage()) page->SetInputAllowed(allowed);
}

void UiItemGroup::AddRendererStateTable() {
    stateTables.push_back(std::make_unique<RendererEnabledStates>());
}

bool UiItemGroup::HandleEvent(const UiItemEventRecord& event) {
    const auto item = FindItem(event.sender);
    return item && item->HandleEvent(event);
}

Task<> UiItemGroup::WaitReadyAsync() { co_await NextFrame(); }

void UiItemGroup::NotifyAllItems() {
    for (const auto& item : items.ValuesToArray())  // a copy: items may change the table
        if (item) item->ApplyPendingState();
}

void UiItemGroup::ResetAllItemStates() {
    for (const auto& item : items.ValuesToArray())
        if (item) item->ResetState();
    // Named by its class, because the group's own ResetState leads back to this method and would
    // never return.
    UiButtonItem::ResetState();
}

void UiItemGroup::Initialise() {
    UiButtonItem::Initialise();
    BuildItemMap();
    initialised = true;
}

void UiItemGroup::BindCanvas() {
    UiButtonItem::BindCanvas();
    if (hasRenderers)
        AddRendererStateTable();
    else
        AddStateTable<EnabledStates<Graphic>>();
}

}  // namespace mirelane
