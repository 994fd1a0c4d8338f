#pragma once

#include <cstdint>
#include <vector>

#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// The menu handler of a few buttons, such as a pair of arrows: tells its event the index of the one that was
/// pressed.
class DialogueViewGroup final : public Component, public IMenuItemHandler {
public:
    std::vector<Ref<UiThemedButton>> views;
    Event<int> itemEvent;
    Ref<ViewComponent> view;

    /// False for the events of other objects.
    bool OnItemEvent(const UiItemEventRecord& event) override;
    void HandleCode(UiThemedButton& button, UiEventKind code);

    void Awake() override;
    static void Describe(Description& d);

private:
    void Fire(UiThemedButton& button);

    bool dragged = false;  // since a pointer last went down
    std::int64_t frameOfEvent = -1;
};

}  // namespace mirelane
