#pragma once

#include "game/foundation/game_time.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// The group of a window that one controller on the same object runs: the window is open as long as the
/// controller is, and the controller works as long as the window can be seen. A screen needs no more than
///
///     class OptionsMenuGroup final : public ControllerGroup<OptionsMenuScreen> {};
///     static const Registered<OptionsMenuGroup> registeredOptionsMenuGroup;
///
/// The controller is a ScreenBase, or anything else with `IsOpen`, `Step` and `Reset`. If it is a menu
/// handler, it also hears of taps beside the items.
template <class Controller, class Base = UiItemGroup>
class ControllerGroup : public Base {
public:
    Ref<Controller> controller;

    bool IsOpen() const override { return Base::IsOpen() && HasController() && controller->IsOpen(); }

    void Initialise() override {
        Base::Initialise();
        controller = RequireComponent<Controller>(*this);
    }
    void NotifyAllItems() override {
        Base::NotifyAllItems();
        if (this->IsIdle() && HasController()) controller->Step(GameTime::DeltaTime());
    }
    void ResetAllItemStates() override {
        Base::ResetAllItemStates();
        if (this->IsIdle() && HasController()) controller->Reset();
    }
    bool HandleEvent(const UiItemEventRecord& event) override {
        if constexpr (std::derived_from<Controller, IMenuItemHandler>)
            if (event.kind == UiEventKind::Tap && this->IsCursor(event.sender))
                return controller->OnItemEvent(event);
        return Base::HandleEvent(event);
    }

private:
    /// One whose `Awake` failed never starts, and its window closes.
    bool HasController() const {
        if constexpr (std::derived_from<Controller, Component>) return controller && controller->IsAwake();
        return static_cast<bool>(controller);
    }
};

}  // namespace mirelane
