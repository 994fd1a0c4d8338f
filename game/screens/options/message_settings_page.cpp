/*
 * Ties four settings to their controls: a slider for the wait, two selectors and a slider for the
 * window's alpha. The change handlers write each new value to the store, and the wait is also read
 * anew by the preview. RefreshAll goes the other way, from the store to the rows and the preview.
 */
#include "game/screens/options/message_settings_page.h"

#include "game/animation/transform_ext.h"
#include "game/foundation/parameters.h"

namespace mirelane {
namespace {

const Registered<MessageSettingsPage> registeredMessageSettingsPage;

// 1 and 2 are also places in `selectors`, so that list needs at least three of them.
constexpr int autoWaitRow = 0, choiceARow = 1, choiceBRow = 2, messageAlphaRow = 3;

}  // namespace

void MessageSettingsPage::Describe(Description& d) {
    PreviewPage::Describe(d);
    d.Field("marker", &MessageSettingsPage::marker);
    d.Method("OnAutoWaitChanged", &MessageSettingsPage::OnAutoWaitChanged);
    d.Method("OnChoiceAChanged", &MessageSettingsPage::OnChoiceAChanged);
    d.Method("OnChoiceBChanged", &MessageSettingsPage::OnChoiceBChanged);
}

void MessageSettingsPage::Awake() {
    PreviewPage::Awake();
    Require(marker, *this, "marker");
}

void MessageSettingsPage::Start() {
    PreviewPage::Start();
    RefreshAll();
    // Last, so that the preview is left stopped with its settings already read.
    preview->Stop();
}

// Takes over only the height, as a local position, so the marker and the rows need parents whose
// local heights agree.
void MessageSettingsPage::Mark(const UiButtonItem& row) {
    marker->SetActive(true);
    TransformExt::SetLocalPositionY(marker->GetTransform(), row.transform->LocalPosition().y);
}

void MessageSettingsPage::OnAutoWaitChanged(float speed) {
    Store().SetFloat(Keys().autoWaitKey, speed);
    preview->ReadAutoWait();
}

void MessageSettingsPage::OnChoiceAChanged(int on) { Store().SetInt(Keys().messageChoiceKeyA, on); }
void MessageSettingsPage::OnChoiceBChanged(int on) { Store().SetInt(Keys().messageChoiceKeyB, on); }

void MessageSettingsPage::RefreshRows() {
    SliderOf(autoWaitRow).SetRatio(Store().GetFloat(Keys().autoWaitKey));
    At(selectors, choiceARow)->SetValue(Store().GetInt(Keys().messageChoiceKeyA));
    At(selectors, choiceBRow)->SetValue(Store().GetInt(Keys().messageChoiceKeyB));
    RefreshAlpha(messageAlphaRow);
}

void MessageSettingsPage::RefreshAll() {
    RefreshRows();
    preview->ReadAutoWait();
    preview->SetTextColourFlag(Store().GetInt(Keys().textColourKey) != 0);
    preview->SetKeepMarkup(Store().GetInt(Keys().markupKeepKey) != 0);
}

// Goes through the handlers, so that the store holds the defaults before RefreshRows reads it.
void MessageSettingsPage::ResetToDefaults() {
    OnAutoWaitChanged(Parameters::GetDefaultFloat(Keys().autoWaitKey));
    OnChoiceAChanged(Parameters::GetDefaultInt(Keys().messageChoiceKeyA));
    OnChoiceBChanged(Parameters::GetDefaultInt(Keys().messageChoiceKeyB));
    OnAlphaChanged(Parameters::GetDefaultFloat(Keys().previewAlphaKey));
    RefreshRows();
}

}  // namespace mirelane
