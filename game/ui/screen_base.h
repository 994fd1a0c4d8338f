#pragma once

#include "game/foundation/utilities/int_array_state.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

/// Base of the controllers of all menu screens: a machine of steps that its window's group drives.
class ScreenBase : public Component {
public:
    /// The step, its sub-step, and two more for the screen's own use.
    IntArrayState steps{4};
    /// That of its own object, else that of the one above. May be null.
    Ref<UiItemGroup> itemGroup;
    /// Set as long as its window shall stay open; the screen clears it when it has finished.
    bool busy = false;
    float frameTime = 0;

    bool IsOpen() const { return busy; }
    /// The frame's work, while the screen can be seen, and the end of the frame.
    virtual void Step(float /*deltaTime*/) {}
    virtual void Reset() {}

    /// Binds it to its group; overrides begin with the base.
    virtual void FindItemGroup();
    void Awake() override { FindItemGroup(); }

    /// False while a pointer holds something, an item has the keys, or another page is in the way.
    bool CanAcceptInput() const;
    /// The part of the page that hears the pointers beside the items.
    Ref<UiPointerOwner> GetFirstActiveItem() const;
    /// After items have come or gone.
    void RebuildItemMaps();
};

}  // namespace mirelane
