#pragma once

#include "game/screens/common/menu_helpers.h"

namespace mirelane {

/// The control in a row of settings. It hears the events of the buttons that it is made of.
class OptionItem : public Component, public IMenuItemHandler {
public:
    virtual bool OnPress(const UiItemEventRecord& event) = 0;
    bool OnItemEvent(const UiItemEventRecord& event) final { return OnPress(event); }

    /// The player has come to its row, or has left it.
    virtual void Highlight() = 0;
    virtual void Unhighlight() = 0;
};

}  // namespace mirelane
