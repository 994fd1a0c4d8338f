#pragma once

#include <vector>

#include "game/screens/common/fade_page.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

/// A page with a list that scrolls. The list stands still while the page fades.
class ListPage : public FadePage {
public:
    /// What takes the keys from the tabs when the player turns to it; often the list itself.
    std::vector<Ref<UiButtonItem>> pageEntries;
    Ref<ListScroller> listPanel;

    void OnEntryPress(UiButtonItem& entry, UiEventKind code);

    /// The list shows its beginning.
    void OnShow() override;
    /// Left and Right lead from its entries back to its tab, unless the prefab has other ways for them.
    void OnActivate() override;
    /// The list hears of all of them, too.
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
