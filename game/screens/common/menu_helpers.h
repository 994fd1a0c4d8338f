#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/rectangle.h"
#include "game/foundation/singleton.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_button_item.h"

// Small things that most screens do.
namespace mirelane {

/// A list that the prefab must fill.
template <class T>
void Require(const std::vector<T>& field, const Component& on, std::string_view fieldName) {
    if (field.empty()) throw NullReference(on.ToText() + " has nothing for " + std::string(fieldName));
}

/// The first of some components that lies on an object; null when none does.
template <class T>
Ref<T> FindByObject(const std::vector<Ref<T>>& components, const Ref<GameObject>& object) {
    for (const Ref<T>& component : components)
        if (component->gameObject == object.Get()) return component;
    return {};
}

template <class T>
bool IsFrom(const UiItemEventRecord& event, const Ref<T>& component) {
    return component && component->gameObject == event.sender.Get();
}

/// The player turns to an item: a pointer comes, or presses it, or the keys do.
constexpr bool IsApproach(UiEventKind code) {
    return code == UiEventKind::PointerEnter || code == UiEventKind::Select ||
           code == UiEventKind::PointerDown;
}
/// The player takes it.
constexpr bool IsConfirm(UiEventKind code) {
    return code == UiEventKind::Submit || code == UiEventKind::Click;
}

/// One of the four arrows has gone down in this frame.
bool IsDirectionPressed();

/// Into 0 to `count` - 1, round both ends.
constexpr int WrapIndex(int index, int count) { return (index % count + count) % count; }

/// The item isn't current, nor lit, any more.
inline void DropHighlight(const Ref<UiMenuItem>& item) {
    if (item) item->SetCurrentState(false);
}

/// Makes it the group's current item, and selects it anew. Null: the group has none any more.
void GiveKeysTo(UiMenuItemGroup& group, const Ref<UiMenuItem>& item);

/// Of a row of tabs one stands raised. The others rest at this anchored y.
inline constexpr float tabRestY = -16;
void Lower(const UiButtonItem& tab);
void Raise(const UiButtonItem& tab);
/// Null lowers them all.
template <class T>
void RaiseOnly(const std::vector<Ref<T>>& tabs, const UiButtonItem* raised) {
    for (const Ref<T>& tab : tabs) Lower(*tab);
    if (raised) Raise(*raised);
}

/// The keys have left the tabs, perhaps from one that was only passed: the chosen one stands raised again. A
/// row that never raises any stays as it is.
template <class T>
void RaiseChosen(const std::vector<Ref<T>>& tabs, const Ref<T>& chosen) {
    const auto isLow = [](const Ref<T>& tab) { return RectangleOf(*tab).AnchoredPosition().y == tabRestY; };
    if (chosen && isLow(chosen) && !std::ranges::all_of(tabs, isLow)) RaiseOnly(tabs, chosen.Get());
}

/// Draws numbers by chance, but never the same one twice in a row, unless there is no other.
class NoRepeatPicker {
public:
    /// From 0 to `count` - 1.
    int Pick(int count);

    int last = -1;
};

}  // namespace mirelane
