#pragma once

#include <algorithm>

#include "game/screens/options/widgets/option_buttons_item.h"

namespace mirelane {

/// Two buttons: the first is off (0), the second on (1).
class OptionSelectorItem final : public OptionButtonsItem {
public:
    Event<int> changed;

    int GetValue() const { return current; }
    void SetValue(int value) { Set(std::clamp(value, 0, 1), false); }
    void SetValueAndNotify(int value) { Set(value, true); }
    /// Left, Right and the confirm button. Its page calls it, or the links of its row do.
    void UpdateInput();

    bool OnPress(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    void Notify() const override { changed.Invoke(current); }
};

}  // namespace mirelane
