#pragma once

#include <vector>

#include "game/platform/resolution_preset.h"
#include "game/screens/options/option_rows_page.h"
#include "game/screens/options/widgets/option_selector_item.h"
#include "game/screens/options/widgets/option_stepper_item.h"

namespace mirelane {

/// Window or full screen, and the size of the picture. Both change at once, and are the system manager's to
/// keep.
class DisplaySettingsPage final : public OptionRowsPage {
public:
    DisplaySettingsPage() { tabIndex = 2; }

    Ref<OptionStepperItem> resolutionStepper;
    /// On stands for a window, off for the full screen.
    Ref<OptionSelectorItem> windowModeSelector;

    /// The sizes on offer, in their order.
    std::vector<ResolutionPreset> available;
    void BuildResolutionList();

    /// Does nothing for a size that isn't available.
    void OnResolutionChosen(int preset);
    void OnWindowModeChosen(int windowed);
    static void ApplyNow();

    void RefreshAll() override;
    void Show(float seconds) override;
    void ResetToDefaults() override;
    void UpdatePage(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void ShowWindowMode();
    void ShowCurrentResolution();
};

}  // namespace mirelane
