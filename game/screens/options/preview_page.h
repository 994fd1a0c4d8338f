#pragma once

#include <vector>

#include "game/screens/options/option_rows_page.h"
#include "game/screens/options/widgets/message_preview_item.h"
#include "game/screens/options/widgets/option_selector_item.h"
#include "game/screens/options/widgets/option_slider_item.h"

namespace mirelane {

/// A page about the story's text, with a sample below its rows.
class PreviewPage : public OptionRowsPage {
public:
    Ref<MessagePreviewItem> preview;
    /// Each page tells which is which.
    std::vector<Ref<OptionSelectorItem>> selectors;

    /// How solid the story's window is.
    void OnAlphaChanged(float alpha);

    void Hide(float seconds) override;
    void UpdatePage(float deltaTime) override;
    void Awake() override;
    static void Describe(Description& d);

protected:
    bool LightsControl(UiEventKind code) const override { return code == UiEventKind::Select; }
    /// The slider in the row of this number.
    OptionSliderItem& SliderOf(int row) const;
    void RefreshAlpha(int row);
};

}  // namespace mirelane
