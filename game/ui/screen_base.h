#pragma once

#include "game/foundation/utilities/int_array_state.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

/// Base of the controllers of all menu screens: a machine of steps that its window's group drives.
class ScreenBase : public Component {
public:
    /// Switches menu input off for as long as the screen is at work, and on again whichever way that ends:
    ///
    ///     const InputGuard closing(*this);
    ///
    /// Of several that overlap the last one does. A window that is opened meanwhile, a question say, turns
    /// input on for itself; the screen accepts none all the same.
    class InputGuard {
    public:
        explicit InputGuard(ScreenBase& screen);
        InputGuard(const InputGuard&) = delete;
        InputGuard& operator=(const InputGuard&) = delete;
        ~InputGuard();

    private:
        Ref<ScreenBase> screen;
    };

    /// The step, its sub-step, and two more for the screen's own use.
    IntArrayState steps{4};
    /// The group on the screen's own object, else the next one above. May be null.
    Ref<UiItemGroup> itemGroup;
    /// Set as long as its window shall stay open; the screen clears it when it has finished.
    bool busy = false;
    float frameTime = 0;

    /// Its steps, if they are a T; else null.
    template <class T>
    T* GetStateAs() {
        if constexpr (std::is_base_of_v<T, IntArrayState>) return &steps;
        return nullptr;
    }

    bool IsOpen() const { return busy; }
    /// The frame's work, while the screen can be seen, and the end of the frame.
    virtual void Step(float /*deltaTime*/) {}
    virtual void Reset() {}

    /// Binds it to its group; overrides begin with the base.
    virtual void FindItemGroup();
    void Awake() override { FindItemGroup(); }
    /// Gives a group to a screen that has found none.
    void SetItemGroup(const Ref<UiItemGroup>& group) {
        if (!itemGroup) itemGroup = group;
    }

    /// False while it is at work, a pointer holds something, an item has the keys, or another page is in the
    /// way.
    bool CanAcceptInput() const;
    /// It holds an `InputGuard`.
    bool IsAtWork() const { return inputGuards > 0; }
    /// It is the shield over its page that is hidden: true while the page can be reached.
    bool IsOwnerPageHidden() const;
    /// The part of the page that hears the pointers beside the items.
    Ref<UiPointerOwner> GetFirstActiveItem() const;
    /// After items have come or gone. With `skipScan` its group is left without any.
    void RebuildItemMaps(bool skipScan = false);

private:
    int inputGuards = 0;
};

}  // namespace mirelane
