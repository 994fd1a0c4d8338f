/*
 * Keeps a text sample in step with the page around it. A new opacity goes to the store and the
 * sample together, a refresh brings the stored one back to slider and sample, and each frame of
 * the page moves the sample on.
 */
#include "game/screens/options/preview_page.h"

#include "game/foundation/parameter_store.h"

namespace mirelane {

void PreviewPage::Describe(Description& d) {
    OptionRowsPage::Describe(d);
    d.Field("preview", &PreviewPage::preview);
    d.Field("selectors", &PreviewPage::selectors);
    d.Method("OnAlphaChanged", &PreviewPage::OnAlphaChanged);
}

void PreviewPage::Awake() {
    OptionRowsPage::Awake();
    Require(selectors, *this, "selectors");
    Require(preview, *this, "preview");
}

void PreviewPage::OnAlphaChanged(float alpha) {
    Store().SetFloat(Keys().previewAlphaKey, alpha);
    preview->SetAlpha(alpha);
}

void PreviewPage::RefreshAlpha(int row) {
    const float alpha = Store().GetFloat(Keys().previewAlphaKey);
    SliderOf(row).SetRatio(alpha);
    preview->SetAlpha(alpha);
}

OptionSliderItem& PreviewPage::SliderOf(int row) const {
    return *Require(At(rows, row)->FindBelow<OptionSliderItem>(true), *At(rows, row), "a slider");
}

void PreviewPage::Hide(float seconds) {
    // Stopped before the fade begins, so the sample is already empty while the page fades. Steps
    // that still come in that time do nothing.
    preview->Stop();
    OptionRowsPage::Hide(seconds);
}

void PreviewPage::UpdatePage(float deltaTime) {
    OptionRowsPage::UpdatePage(deltaTime);
    preview->Step();
}

}  // namespace mirelane
