/*
 * Links the controls for language and story text with the working store and the sample. Handlers
 * store a change and then restart or adjust the sample; the refresh methods read the store and set
 * control and sample alike. The language buttons differ, since they are marked from the language
 * the system runs in. Starting fills those buttons before the first refresh, and a request to open
 * on the language is served both there and on activation.
 */
#include "game/screens/options/text_language_page.h"

#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"
#include "game/screens/options/option_values.h"

namespace mirelane {
namespace {

const Registered<TextLanguagePage> registeredTextLanguagePage;

constexpr int speedRow = 0, textAlphaRow = 2;
/// The places among the OptionValues, from the left button on.
constexpr std::array languageOrder{0, 1, 3, 2};

}  // namespace

void TextLanguagePage::Describe(Description& d) {
    PreviewPage::Describe(d);
    d.Field("languageChoice", &TextLanguagePage::languageChoice);
    d.Method("OnMessageSpeedChanged", &TextLanguagePage::OnMessageSpeedChanged);
    d.Method("OnMessageValueChanged", &TextLanguagePage::OnMessageValueChanged);
    d.Method("OnTextColourChanged", &TextLanguagePage::OnTextColourChanged);
    d.Method("OnMessageFlagChanged", &TextLanguagePage::OnMessageFlagChanged);
    d.Method("OnMarkupKeepChanged", &TextLanguagePage::OnMarkupKeepChanged);
}

void TextLanguagePage::Awake() {
    PreviewPage::Awake();
    Require(languageChoice, *this, "languageChoice");
    Require(panels, *this, "panels");
}

void TextLanguagePage::Start() {
    PreviewPage::Start();
    // Has to come before RefreshAll, which looks up the current language among these values. They
    // are not in plain order: the third button stands for place 3 and the fourth for place 2.
    languageChoice->SetValues({languageOrder.begin(), languageOrder.end()});
    RefreshAll();
    RefreshAutoWait();
    RebuildItemMaps();
    // The refresh above has set the sample to begin anew. This empties it again until the next
    // refresh or change restarts it.
    preview->Stop();
    // The request is left standing here; OnActivate clears it, so that later activations leave the
    // cursor alone.
    if (openOnLanguage) TurnToLanguage();
}

void TextLanguagePage::OnActivate() {
    PreviewPage::OnActivate();
    // Once more: the chosen tab has lit up since, with the window's first frame.
    if (std::exchange(openOnLanguage, false)) TurnToLanguage();
}

void TextLanguagePage::TurnToLanguage() {
    // Goes through the row's own event handling, as if the player had selected it.
    PressRow(*RequireComponent<UiButtonItem>(*languageChoice), UiEventKind::Select);
}

void TextLanguagePage::OnMessageSpeedChanged(float speed) {
    Store().SetFloat(Keys().messageSpeedKey, speed);
    // The sample reads the speed when a line begins, so without a restart the line now showing
    // would finish at the old one.
    preview->Restart();
}

// Only stores the place. The buttons are not marked from this value but from the system's
// language.
void TextLanguagePage::OnMessageValueChanged(int place) { Store().SetInt(Keys().messageValueKey, place); }

void TextLanguagePage::OnTextColourChanged(int on) {
    Store().SetInt(Keys().textColourKey, on);
    preview->SetTextColourFlag(on != 0);
}

void TextLanguagePage::OnMessageFlagChanged(int on) {
    Store().SetInt(Keys().messageFlagKey, on);
    preview->SetSecondFlag(on != 0);
}

void TextLanguagePage::OnMarkupKeepChanged(int on) {
    Store().SetInt(Keys().markupKeepKey, on);
    preview->SetKeepMarkup(on != 0);
}

// Several of these steps restart the sample. That costs little, because a restart only sets a
// phase, and the next step of the sample rebuilds it once.
void TextLanguagePage::RefreshAll() {
    RefreshMessageSpeed();
    RefreshLanguageChoice();
    RefreshAlpha(textAlphaRow);
    RefreshTextColour();
    RefreshMessageFlag();
    RefreshMarkupKeep();
}

void TextLanguagePage::RefreshMessageSpeed() {
    SliderOf(speedRow).SetRatio(Store().GetFloat(Keys().messageSpeedKey));
    preview->Restart();
}

void TextLanguagePage::RefreshLanguageChoice() {
    const int place = OptionValues::IndexOf(SystemManager::GetLanguageIndex());
    languageChoice->SetCurrentQuiet(languageChoice->IndexOfValue(place));
}

void TextLanguagePage::RefreshTextColour() {
    preview->SetTextColourFlag(ShowOnSelector(0, Keys().textColourKey));
}
void TextLanguagePage::RefreshMessageFlag() {
    preview->SetSecondFlag(ShowOnSelector(1, Keys().messageFlagKey));
}
void TextLanguagePage::RefreshMarkupKeep() {
    preview->SetKeepMarkup(ShowOnSelector(2, Keys().markupKeepKey));
}

bool TextLanguagePage::ShowOnSelector(int selector, const std::string& key) {
    const int value = Store().GetInt(key);
    // An empty place in the list is passed over, but the value is still returned, so the sample
    // follows a setting that has no selector.
    if (const auto& shown = At(selectors, selector)) shown->SetValue(value);
    return value != 0;
}

void TextLanguagePage::Show(float seconds) {
    PreviewPage::Show(seconds);
    RefreshLanguageChoice();
}

void TextLanguagePage::ResetToDefaults() {
    // The handlers store the defaults and bring the sample along, but leave sliders and selectors
    // as they are. RefreshAll moves those afterwards.
    OnMessageSpeedChanged(Parameters::GetDefaultFloat(Keys().messageSpeedKey));
    OnMessageValueChanged(Parameters::GetDefaultInt(Keys().messageValueKey));
    OnAlphaChanged(Parameters::GetDefaultFloat(Keys().previewAlphaKey));
    OnTextColourChanged(Parameters::GetDefaultInt(Keys().textColourKey));
    OnMarkupKeepChanged(Parameters::GetDefaultInt(Keys().markupKeepKey));
    RefreshAll();
}

void TextLanguagePage::UpdatePage(float deltaTime) {
    PreviewPage::UpdatePage(deltaTime);
    // The buttons read input only while they have the keys, so that they don't react when the
    // player is on another row.
    if (HasKeys(*languageChoice)) languageChoice->UpdateInput();
}

}  // namespace mirelane
