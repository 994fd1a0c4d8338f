/*
 * Links a column of setting rows with the page's tab and its first item, and turns events on a row
 * into a marked panel and a lit control. Awake makes the page the handler of its rows, Start links
 * them, and OnPress sorts events by sender. A row's index picks its panel, so `panels` has to
 * follow the rows' numbers.
 */
#include "game/screens/options/option_rows_page.h"

#include "game/screens/options/options_menu_screen.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {

void OptionRowsPage::Describe(Description& d) {
    OptionsPage::Describe(d);
    d.Field("rows", &OptionRowsPage::rows);
    d.Field("panels", &OptionRowsPage::panels);
}

void OptionRowsPage::Awake() {
    OptionsPage::Awake();
    Require(rows, *this, "rows");
    // A control that lies on its row would be taken for the row's handler.
    for (const auto& row : rows) row->menuHandler = this;
    // Collected once: arrows added below the page later wouldn't repeat while held.
    arrowControls = FindAllBelow<OptionArrowsItem>();
}

void OptionRowsPage::Start() {
    std::vector<Ref<UiMenuItem>> column;
    for (const auto& row : rows) column.push_back(row->menuItem);
    column.push_back(firstItem->menuItem);
    LinkColumn(column);
    // After LinkColumn, so that Up from the top leads to the tab whatever the column had linked
    // there.
    Lead(*column.front(), InputButton::Up, TabItem());
    // One target for each tab, all at the top of the column; targets that are already filled in
    // stay.
    if (entryTexts.down.empty()) entryTexts.down.assign(menu->entries.size(), column.front());
    OptionsPage::Start();
}

void OptionRowsPage::OnPress(const UiItemEventRecord& event) {
    if (const auto row = FindByObject(rows, event.sender))
        PressRow(*row, event.kind);
    else if (IsFrom(event, firstItem))
        PressFirstItem(event.kind);
}

void OptionRowsPage::PressRow(UiButtonItem& row, UiEventKind code) {
    if (IsApproach(code)) {
        Mark(row);
        TurnTo(row);
    }
    const auto control = row.FindBelow<OptionItem>();
    if (control && LightsControl(code)) control->Highlight();
    // Only the control loses its light. The panel stays until another row is marked or HideMarkers
    // is called.
    if (control && code == UiEventKind::Deselect) control->Unhighlight();
}

bool OptionRowsPage::LightsControl(UiEventKind code) const {
    return IsApproach(code) || IsConfirm(code) || code == UiEventKind::Drag;
}

void OptionRowsPage::Mark(const UiButtonItem& row) {
    HideMarkers();
    At(panels, row.index)->SetActive(true);
}

void OptionRowsPage::HideMarkers() {
    for (const auto& panel : panels) panel->SetActive(false);
}

bool OptionRowsPage::HasKeys(const Component& control) const {
    const auto& row = menuGroup->currentItem;
    // Compares game objects, so a control has to lie on the very object of the current row; one on
    // a child object gets no keys.
    return row && row->gameObject == control.gameObject && menu->IsInteractive();
}

void OptionRowsPage::UpdatePage(float deltaTime) {
    OptionsPage::UpdatePage(deltaTime);
    for (const auto& control : arrowControls) control->UpdateHold();
}

}  // namespace mirelane
