/*
 * Fades a page in and out and passes the keys between its items and the tabs of its owner. Begin
 * stores a fade and sets `running`; Tick advances it and clears the flag at its end, which is what
 * ListScreen waits for. Awake must have found the view and the owner before a fade starts.
 */
#include "game/screens/common/fade_page.h"

namespace mirelane {

static const Registered<FadePage> registeredFadePage;

void FadePage::Describe(Description& d) {
    d.Field("owner", &FadePage::owner);
    d.Field("entryTexts", &FadePage::entryTexts);
}

void FadePage::Awake() {
    MenuScreen::Awake();
    SetItemGroup(FindAbove<UiItemGroup>());
    menuGroup = RequireComponent<UiMenuItemGroup>(*this);
    view = RequireComponent<ViewComponent>(*this);
    SetAlpha(0);
    BindOwner();
}

void FadePage::BindOwner() {
    if (!owner) owner = FindAbove<OptionList>();
    Require(owner, *this, "owner");
}

void FadePage::SetCurrentItem(const Ref<UiMenuItem>& item) { GiveKeysTo(*menuGroup, item); }

// The reverse of ListScreen::SelectEntry, which locks the entries as the keys go to the tabs.
void FadePage::TakeKeys(const UiButtonItem& item) {
    if (item.menuItem) item.menuItem->Select();
    owner->SetEntriesLocked(false);
}

void FadePage::SetItemLinks(bool on) {
    for (const auto& item : menuItems)
        if (item) item->interactable = on;
}

void FadePage::StartFadeIn(float seconds) {
    PushEntryTexts();
    Begin(UiFadeHelper::StartFadeIn(seconds));
}

void FadePage::Begin(const ValueAnimation& newFade) {
    fade = newFade;
    running = true;
}

void FadePage::Tick(float deltaTime) {
    if (IsRunning() && UiFadeHelper::Advance(fade, *view, deltaTime)) running = false;
}

}  // namespace mirelane
