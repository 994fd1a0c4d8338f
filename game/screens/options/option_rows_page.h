#pragma once

#include <vector>

#include "game/screens/options/options_page.h"
#include "game/screens/options/widgets/option_arrows_item.h"

namespace mirelane {

/// A page that is a column of settings, each a row with a control in it.
class OptionRowsPage : public OptionsPage {
public:
    /// The settings from the top. The index of each is its number, by which its page knows it.
    std::vector<Ref<UiButtonItem>> rows;

    /// False while it is switched off.
    bool PressObject(const Ref<GameObject>& sender, UiEventKind code) {
        return OnItemEvent({code, sender, {}});
    }
    void PressRow(UiButtonItem& row, UiEventKind code);

    void OnPress(const UiItemEventRecord& event) override;
    /// Also repeats the arrows that are held.
    void UpdatePage(float deltaTime) override;
    void Awake() override;
    /// Up and Down lead from its tab through the rows to the first item, and round.
    void Start() override;
    static void Describe(Description& d);

protected:
    /// Shows that the player is on that row, by its panel.
    virtual void Mark(const UiButtonItem& row);
    void HideMarkers() override;
    /// Whether the control of a row lights up when this happens to the row.
    virtual bool LightsControl(UiEventKind code) const;
    /// Left, Right and the confirm button are meant for the control in this row.
    bool HasKeys(const Component& control) const;

    /// The panels that mark the player's row, by the rows' numbers.
    std::vector<Ref<GameObject>> panels;

private:
    std::vector<Ref<OptionArrowsItem>> arrowControls;
};

}  // namespace mirelane
