#pragma once

#include <vector>

#include "game/screens/common/exit_prompt.h"
#include "game/screens/common/menu_screen.h"
#include "game/ui/items/ui_item_subclass_c.h"

namespace mirelane {

/// Where Up and Down lead from each of a screen's entries while a page is shown. An empty list: nowhere.
struct EntryLinks {
    std::vector<Ref<UiMenuItem>> up, down;

    /// Leads to the entry at that place.
    void ApplyTo(UiMenuItem& item, int place) const;

    static void Describe(auto& v) {
        v.Field("up", &EntryLinks::up);
        v.Field("down", &EntryLinks::down);
    }
};

/// A screen with a row of entries, its tabs, as its pages see it. The keys are either the row's or a page's.
class OptionList : public MenuScreen {
public:
    /// The index of each is the number of its page.
    std::vector<Ref<UiItemSubclassC>> entries;
    /// The back button closes the screen; a page that wants to hear of it instead clears this.
    bool panelMode = true;
    /// The number of the page that is shown, or on its way.
    int currentIndex = -1;

    /// The back button is down: nothing else counts any more.
    bool IsEditMode() const { return exitPrompt.IsArmed(); }
    /// Null for a place that the row doesn't have.
    Ref<UiItemSubclassC> GetEntry(int place) const;

    /// No words, but the ways from the entries into a page.
    void SetEntryTexts(const EntryLinks& links);
    /// True gives the keys to the row; false takes them away, and its highlight with them.
    void SetEntriesLocked(bool locked);
    /// Without them its entries don't hear the keys: the screen is being left.
    void SetEntryLinks(bool on);

    /// Chooses the neighbour of the chosen entry when the player asks for the previous or the next one.
    void NavigateTabs();
    /// The place of the next enabled entry in a direction, round the ends; `from` when there is no other.
    int NextEnabledEntry(int from, int direction) const;

    static void Describe(auto& v) { v.Field("entries", &OptionList::entries); }

protected:
    /// At the start: it hears their events, and Left and Right lead round the row, unless the prefab has
    /// other ways for them.
    void BindEntries();

    ExitPrompt exitPrompt;
};

}  // namespace mirelane
