/*
 * Wires a row of tabs into the key navigation and moves the choice along it. `BindEntries` sets
 * the ways round the row, `SetEntryTexts` those into a page, and `SetEntriesLocked` switches these
 * bindings on and off as the keys pass between row and page. `NextEnabledEntry` serves both the
 * fixed ways and the stepping in `NavigateTabs`.
 */
#include "game/screens/common/option_list.h"

#include <algorithm>
#include <utility>

#include "game/ui/menus/menu_column.h"

namespace mirelane {

void EntryLinks::ApplyTo(UiMenuItem& item, int place) const {
    // An empty list clears the way. Any other list needs an element for each place in the row that
    // has a menu item.
    Lead(item, InputButton::Up, up.empty() ? nullptr : At(up, place));
    Lead(item, InputButton::Down, down.empty() ? nullptr : At(down, place));
}

void OptionList::BindEntries() {
    const int count = static_cast<int>(entries.size());
    for (int place = 0; place < count; ++place) {
        UiItemSubclassC& entry = *At(entries, place);
        entry.menuHandler = this;
        // A way that already has a target is kept. The others are worked out once, here, from the
        // entries that are enabled now.
        for (const auto& [button, step] :
             {std::pair(InputButton::Left, -1), std::pair(InputButton::Right, 1)})
            if (entry.menuItem && !entry.menuItem->Binding(button).press.target)
                Lead(*entry.menuItem, button, At(entries, NextEnabledEntry(place, step))->menuItem);
    }
}

Ref<UiItemSubclassC> OptionList::GetEntry(int place) const {
    return place >= 0 && place < std::ssize(entries) ? At(entries, place) : nullptr;
}

void OptionList::SetEntryTexts(const EntryLinks& links) {
    for (int place = 0; place < std::ssize(entries); ++place)
        if (const auto& item = At(entries, place)->menuItem) links.ApplyTo(*item, place);
}

void OptionList::SetEntriesLocked(bool locked) {
    using enum InputButton;
    for (const auto& entry : entries) {
        if (!entry->menuItem) continue;
        // True enables the bindings, whatever the parameter's name suggests.
        for (const InputButton button : {Up, Down, Left, Right, South})
            entry->menuItem->Binding(button).enabled = locked;
        if (!locked) DropHighlight(entry->menuItem);
    }
    // The highlights are dropped first, and then the entry of the current page is raised. With
    // `currentIndex` at -1, `GetEntry` hands over null.
    if (!locked) RaiseChosen(entries, GetEntry(currentIndex));
}

void OptionList::SetEntryLinks(bool on) {
    for (const auto& entry : entries)
        if (entry->menuItem) entry->menuItem->interactable = on;
}

void OptionList::NavigateTabs() {
    const int direction = PreviousOrNext();
    if (direction == 0 || IsEditMode()) return;
    const auto chosen = std::ranges::find_if(entries, [](const auto& entry) { return entry->IsChosen(); });
    // With no entry chosen the search starts from place 0, so a step forward goes to place 1 if
    // that is enabled.
    const int from = chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
    At(entries, NextEnabledEntry(from, direction))->NavigateTo();
}

int OptionList::NextEnabledEntry(int from, int direction) const {
    const int count = static_cast<int>(entries.size());
    // Among three entries with place 1 disabled, a step of 1 from 0 tries 1 and then takes 2. The
    // last distance comes back to `from` itself, so the loop ends even when all are disabled.
    for (int distance = 1; distance <= count; ++distance) {
        const int place = WrapIndex(from + distance * direction, count);
        if (const auto entry = GetEntry(place); entry && entry->IsEnabled()) return place;
    }
    return from;
}

}  // namespace mirelane
