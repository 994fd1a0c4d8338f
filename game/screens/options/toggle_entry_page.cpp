/*
 * Runs a grid of toggles that each store one setting. Starting sets the toggles from the store and
 * links the grid once; these links stay. The links from the tabs and the first item into the grid
 * depend on the selected column, so they are wired anew whenever the player turns to a toggle.
 */
#include "game/screens/options/toggle_entry_page.h"

#include <algorithm>

#include "game/foundation/parameters.h"
#include "game/screens/options/options_menu_screen.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {

static const Registered<ToggleEntryPage> registeredToggleEntryPage;

void ToggleEntryPage::Describe(Description& d) {
    OptionsPage::Describe(d);
    d.Field("columns", &ToggleEntryPage::columns);
    d.Field("entries", &ToggleEntryPage::entries);
    d.Field("selectionFrame", &ToggleEntryPage::selectionFrame);
}

void ToggleEntryPage::Awake() {
    OptionsPage::Awake();
    Require(entries, *this, "entries");
    Require(selectionFrame, *this, "selectionFrame");
    // SelectedColumn takes a remainder by this number, so zero must not get any further.
    if (columns <= 0) throw StateError(ToText() + " has no columns");
}

void ToggleEntryPage::Start() {
    OptionsPage::Start();
    for (const auto& entry : entries) entry->SetState(Store().GetInt(entry->key) != 0);
    LinkGrid();
}

void ToggleEntryPage::LinkGrid() {
    using enum InputButton;
    // Left and right run through the whole grid, not through one row. With 12 toggles in 5
    // columns, right leads from 4 to 5 and from 11 to 0. Up from 3 reaches the tab and from 7
    // reaches 2; down from 6 reaches 11, but from 7 the first item, since 7 + 5 is not below 12.
    for (int place = 0; place < EntryCount(); ++place) {
        UiMenuItem& item = *ItemAt(place);
        Lead(item, Left, ItemAt(WrapIndex(place - 1, EntryCount())));
        Lead(item, Right, ItemAt(WrapIndex(place + 1, EntryCount())));
        Lead(item, Up, place < columns ? TabItem() : ItemAt(place - columns));
        Lead(item, Down, place + columns < EntryCount() ? ItemAt(place + columns) : firstItem->menuItem);
    }
}

Ref<UiMenuItem> ToggleEntryPage::ItemAt(int place) const {
    return At(entries, std::min(place, EntryCount() - 1))->layoutItem->menuItem;
}

void ToggleEntryPage::WireTabNavigation() {
    UpdateFirstItemLink();
    UpdateTabLinks();
}

void ToggleEntryPage::UpdateFirstItemLink() {
    // Leads into the second row: with 5 columns and toggle 8 selected, the column is 3 and the
    // place 5 + 3 = 8. If the grid ends before that place, the last toggle is taken.
    Lead(*firstItem->menuItem, InputButton::Up, ItemAt(columns + SelectedColumn()));
}

void ToggleEntryPage::UpdateTabLinks() {
    // All tabs lead down to the same toggle in the top row; with toggle 8 of 5 columns selected,
    // that is toggle 3.
    entryTexts.down.assign(menu->entries.size(), ItemAt(SelectedColumn()));
    menu->SetTabNavigation(entryTexts);
}

void ToggleEntryPage::OnPress(const UiItemEventRecord& event) {
    if (const auto entry = FindByObject(entries, event.sender))
        PressEntry(*entry, event.kind);
    else if (IsFrom(event, firstItem))
        PressFirstItem(event.kind);
}

void ToggleEntryPage::PressEntry(ToggleEntryItem& entry, UiEventKind code) {
    if (IsApproach(code) || code == UiEventKind::Click) {
        selectionFrame->SetActive(true);
        selectionFrame->GetTransform().SetLocalPosition(entry.transform->LocalPosition());
        TurnTo(*entry.layoutItem);
        // Must be set before the wiring, which works out the column from it.
        selectedIndex = entry.index;
        WireTabNavigation();
    }
    // The toggle has turned by itself.
    if (code == UiEventKind::PointerDown || code == UiEventKind::Submit)
        Store().SetInt(entry.key, entry.layoutItem->IsOn());
}

void ToggleEntryPage::PressFirstItem(UiEventKind code) {
    OptionsPage::PressFirstItem(code);
    // The links are not wired again here, so the way back up still leads to the last column. The
    // next wiring finds -1 and takes column 0.
    if (IsApproach(code)) selectedIndex = -1;
}

void ToggleEntryPage::ResetToDefaults() {
    for (const auto& entry : entries) {
        const int value = Parameters::GetDefaultInt(entry->key);
        entry->SetState(value != 0);
        Store().SetInt(entry->key, value);
    }
}

}  // namespace mirelane
