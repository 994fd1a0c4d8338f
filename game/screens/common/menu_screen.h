#pragma once

#include <utility>
#include <vector>

#include "game/screens/common/menu_helpers.h"
#include "game/ui/controller_group.h"
#include "game/ui/items/ui_item_subclass_c.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// Base of menu screens and of their pages: a machine of steps that hears the events of its items.
class MenuScreen : public ScreenBase, public IMenuItemHandler {
public:
    /// The frame's work. A screen's group calls it, and the screen that of its page.
    virtual void Tick(float deltaTime) = 0;
    /// What happened to one of its items, or a tap beside them. Not called while it is switched off.
    virtual void OnPress(const UiItemEventRecord&) {}

    /// Items below it that name no menu handler get the nearest one above them.
    void Awake() override;
    /// As it appears it finds menu input off. The window before may have switched that on since it was built.
    void OnEnable() override { UiPageManager::SetMenuInputEnabled(false); }
    void Step(float deltaTime) final { Tick(frameTime = deltaTime); }
    bool OnItemEvent(const UiItemEventRecord& event) override;

    // Its steps are the members of an enum of its own; it begins in the first.
    template <class Stage>
    Stage Current() const {
        return static_cast<Stage>(steps[0]);
    }
    template <class Stage>
    bool IsIn(Stage stage) const {
        return Current<Stage>() == stage;
    }
    template <class Stage>
    void GoTo(Stage stage) {
        steps[0] = static_cast<int>(stage);
        steps[1] = 0;
    }

protected:
    /// True the first time that it is asked in a step.
    bool Entering() { return std::exchange(steps[1], 1) == 0; }
    /// The window goes, and the menus have their input back.
    template <class Stage>
    void EndIn(Stage last) {
        UiPageManager::SetMenuInputEnabled(true);
        busy = false;
        GoTo(last);
    }
    /// As the screen opens, something of it comes down to its size. The sub-step counts when that is done.
    void Settle(Transform& enlarged);

    /// A page is on its way, and menu input is off for that alone. Tabs can be chosen all the same: whoever
    /// knows the way doesn't wait for the pages between.
    virtual bool IsTurning() const { return false; }
    /// -1 when the key for the previous tab went down, else 1 for that of the next, else 0. Always 0 while
    /// the keys are another window's.
    int PreviousOrNext() const;
    /// Of these the one that is clicked while a page is on its way, when it doesn't hear of that itself.
    void ChooseClickedTab(const std::vector<Ref<UiItemSubclassC>>& tabs) const;
};

}  // namespace mirelane
