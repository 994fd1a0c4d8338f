/*
 * Builds the rows of one catalogue group, links them for the keys and switches between the list
 * and the opened card. Build makes blank rows, Fill gives them content, and BuildNavigation links
 * them after that. From then on selectedIndex names the entry that previewing, opening and marking
 * as read refer to; the owning panel sets it. Two free functions at the end handle presses and
 * highlights for lists of buttons.
 */
#include "game/screens/lore/entry_rows.h"

#include "engine/prefab/prefab.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {

void EntryRows::Build(const CollectionCatalogue::Group& group, MenuScreen& panel) {
    entries = &group;
    const auto original =
        RequireComponent<SelectList>(Require(rowPrefab, panel, "rowPrefab")->GetTransform());
    // Rows and items grow together, so one position finds both. A second call with the same group
    // adds nothing.
    while (rows.size() < group.size()) {
        SelectList& row = Instantiate(original, &content->GetTransform());
        row.item->BindMenuHandler(panel.gameObject);
        rows.emplace_back(&row);
        rowItems.push_back(row.item);
        listPanel->AddItem(row.item);
    }
}

void EntryRows::ApplyCurrentFont() const {
    if (const auto font = AssetBundleManager::GetCurrentFontAsset())
        for (const auto& row : rows) row->SetFont(font);
}

void EntryRows::Fill(int position, const Ref<UiMenuItemGroup>& menuGroup) const {
    At(rows, position)->Setup(EntryAt(position).listKey, position, menuGroup);
}

void EntryRows::RefreshUnreadMarker(int position, bool instant) const {
    if (EntryAt(position).IsRead()) At(rows, position)->PlayPopup(false, instant);
}

void EntryRows::BuildNavigation(UiMenuItemGroup& menuGroup) const {
    for (int position = 0; position < Count(); ++position) LinkNeighbours(position);
    menuGroup.CollectOwnedItems();
}

// A missing neighbour is passed on as null: in a list of three, row 0 has nothing above it and row
// 2 nothing below. With linked false both ways are null and South is off, so the keys can't move
// or confirm under an open card.
void EntryRows::LinkNeighbours(int position, bool linked) const {
    const auto itemAt = [&](int place) {
        return linked && place >= 0 && place < Count() ? At(rowItems, place)->menuItem : nullptr;
    };
    UiMenuItem& item = *At(rowItems, position)->menuItem;
    Lead(item, InputButton::Up, itemAt(position - 1));
    Lead(item, InputButton::Down, itemAt(position + 1));
    item.Binding(InputButton::South).enabled = linked;
}

Margins EntryRows::Padding() const { return RequireComponent<LayoutGroup>(content->GetTransform())->padding; }

Vector2 EntryRows::CellSize() const {
    if (rows.empty()) return {};
    // The layout has to be arranged before the size is read. A content height of 620 with 10 of
    // padding above and below gives five rows 120 each.
    RequireComponent<LayoutGroup>(content->GetTransform())->Arrange();
    const Margins padding = Padding();
    const Vector2 size = RectangleOf(content->GetTransform()).Size();
    return (size - Vector2(padding.left + padding.right, padding.top + padding.bottom)) /
           static_cast<float>(Count());
}

void EntryRows::Scroll(const UiItemEventRecord& event) const {
    if (event.sender->GetTransform().IsBelow(*listPanel->transform)) listPanel->OnEvent(event);
}

bool EntryRows::OpenSelected() const {
    if (!SetDetailOpen(true)) return false;
    MarkSelectedRead();
    return true;
}

bool EntryRows::CloseDetail() const { return SetDetailOpen(false); }

bool EntryRows::SetDetailOpen(bool open) const {
    // Asked first, so that a refusal leaves list, toggle, hints and links as they were.
    if (detailPopup->busy) return false;
    listPanel->keyScrollRepeatEnabled = listPanel->keyScrollPressEnabled = !open;
    detailToggle->SetEnabled(open);
    detailPopup->Open(selectedIndex, EntryAt(selectedIndex), !open);
    hints->SetKey(open ? "hints.back" : "lore.chapter-hints");
    LinkNeighbours(selectedIndex, !open);
    return true;
}

void EntryRows::MarkSelectedRead() const {
    if (EntryAt(selectedIndex).MarkRead()) At(rows, selectedIndex)->PlayPopup(false, false);
}

bool TakePlainPress(UiThemedButton& item, UiEventKind code) {
    if (IsApproach(code)) item.menuItem->Select();
    const bool bySouth = item.pageOwner->lastBindingButton == InputButton::South;
    // Submit counts only when South was the last binding used; a click counts in either case.
    const bool isTaken = code == UiEventKind::Click || (code == UiEventKind::Submit && bySouth);
    if (isTaken) item.SendCode(code);
    return isTaken;
}

void SelectOnly(const std::vector<Ref<UiThemedButton>>& buttons, UiThemedButton& selected) {
    for (const auto& button : buttons) {
        if (button.Get() == &selected) continue;
        DropHighlight(button->menuItem);
        button->Deselect(true, false);
    }
    selected.menuItem->Select();
    // One that was clicked earlier would go on hearing the keys that this one leaves.
    UiPageManager::SetPageFocus(selected.group, selected.menuItem);
}

}  // namespace mirelane
