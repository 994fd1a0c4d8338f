#pragma once

#include "game/screens/common/list_page.h"
#include "game/screens/sea_chest/slide_tab_menu_screen.h"

namespace mirelane {

using SlideTabLinks = EntryLinks;

/// What makes a kind of page one of the sea chest's.
template <class Page>
class SeaChestPage : public Page {
public:
    /// Whatever the last page did with the back button, it closes the chest again.
    void StartFadeIn(float seconds) override {
        host->panelMode = true;
        Page::StartFadeIn(seconds);
    }
    void Awake() override {
        Page::Awake();
        host = RequireComponent<SlideTabMenuScreen>(*this->owner);
    }

protected:
    Ref<SlideTabMenuScreen> host;
};

using SlidePanelScreen = SeaChestPage<FadePage>;
class SlidePanelListScreen final : public SeaChestPage<ListPage> {};

}  // namespace mirelane
