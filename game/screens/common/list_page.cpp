#include "game/screens/common/list_page.h"

namespace mirelane {

static const Registered<ListPage> registeredListPage;

void ListPage::Describe(Description& d) {
    FadePage::Describe(d);
    d.Field("pageEntries", &ListPage::pageEntries);
    d.Field("listPanel", &ListPage::listPanel);
}

void ListPage::Awake() {
    FadePage::Awake();
    Require(pageEntries, *this, "pageEntries");
    Require(listPanel, *this, "listPanel");
}

void ListPage::OnShow() {
    listPanel->Refresh();
    listPanel->ApplyScrollPosition();  // or its rows would stay out of sight until the fade is over
}

void ListPage::OnActivate() {
    const auto tab = owner->GetEntry(owner->currentIndex);
    if (!tab) return;
    for (const auto& entry : pageEntries)
        for (const InputButton button : {InputButton::Left, InputButton::Right})
            if (UiNavLink::Way& way = entry->menuItem->Binding(button).press; !way.target)
                way.target = tab->menuItem;
}

void ListPage::OnPress(const UiItemEventRecord& event) {
    if (const auto entry = FindByObject(pageEntries, event.sender)) OnEntryPress(*entry, event.kind);
    listPanel->OnEvent(event);
}

void ListPage::OnEntryPress(UiButtonItem& entry, UiEventKind code) {
    if (!IsApproach(code)) return;
    TakeKeys(entry);
    // Lists are silent, as they are pressed to be dragged. A key that leads to one is heard like any other.
    const bool isByKey = entry.pageOwner->lastBindingButton != InputButton::None;
    if (isByKey && !entry.autoPress) entry.Press(PressCode::Selected);
}

void ListPage::Tick(float deltaTime) {
    if (IsFading())
        FadePage::Tick(deltaTime);
    else if (IsRunning())
        listPanel->UpdateAnimated(deltaTime);
}

}  // namespace mirelane
