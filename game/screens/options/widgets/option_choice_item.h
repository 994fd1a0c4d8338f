#pragma once

#include <algorithm>
#include <vector>

#include "game/screens/options/widgets/option_buttons_item.h"

namespace mirelane {

/// Any number of buttons, each of which stands for a value: at first its place.
class OptionChoiceItem final : public OptionButtonsItem {
public:
    /// With the value that is set: when the player has set one, and whenever the confirm button acts.
    Event<int> valueChanged, valueConfirmed;

    const std::vector<int>& GetValues() const { return values; }
    /// The first one that is no place of a button ends the list.
    void SetValues(std::vector<int> newValues);
    /// 0 for one that no button has.
    int IndexOfValue(int value) const;

    int GetCurrent() const { return current; }
    void SetCurrentQuiet(int place) { Set(std::clamp(place, 0, Count() - 1), false); }
    void SetCurrent(int place) { Set(place, true); }
    /// Left and Right; its page calls it.
    void UpdateInput() { MoveCursorByKeys(); }

    bool OnPress(const UiItemEventRecord& event) override;
    void Awake() override;
    static void Describe(Description& d);

private:
    void Notify() const override { valueChanged.Invoke(At(values, current)); }

    std::vector<int> values;
};

}  // namespace mirelane
