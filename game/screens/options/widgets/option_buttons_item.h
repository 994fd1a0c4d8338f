#pragma once

#include <vector>

#include "game/screens/options/widgets/option_item.h"
#include "game/ui/items/ui_themed_button.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

/// A control of buttons side by side. The one that is set is lit; a cursor of its own moves between them, and
/// confirming sets the one that it is on. It lies on its row, with the menu item group of the buttons.
class OptionButtonsItem : public OptionItem {
public:
    /// The index of each is its place.
    std::vector<Ref<UiThemedButton>> buttons;
    /// One for each button; only that of the cursor is shown.
    std::vector<Ref<GameObject>> markers;

    /// Lights the button that is set, and takes the cursor there.
    void Refresh(bool notify);

    void Highlight() override { ShowCursor(); }
    void Unhighlight() override;
    void Awake() override;
    static void Describe(auto& v) {
        v.Field("buttons", &OptionButtonsItem::buttons);
        v.Field("markers", &OptionButtonsItem::markers);
    }

protected:
    /// Tells of the button that is set.
    virtual void Notify() const = 0;

    int Count() const { return static_cast<int>(buttons.size()); }
    void Set(int place, bool notify);
    void PressButton(UiThemedButton& button, UiEventKind code);
    /// False when neither Left nor Right went down.
    bool MoveCursorByKeys();
    /// After the keys have done something.
    void AnswerKeys();
    /// The event comes of the confirm button, not of a pointer.
    static bool IsByConfirmButton(const UiButtonItem& button);

    int current = 0, cursor = 0;

private:
    void LightCurrent();
    void ShowCursor() const;

    Ref<UiMenuItemGroup> group;
};

}  // namespace mirelane
