/*
 * Turns what the player sets for sound into stored values and into sound that changes at once. The
 * setters write to the working store and then pass the value on, while the refresh methods go the
 * other way, from the store to the controls. The theme is the exception: EffectManager holds it,
 * and the stepper is set from there. A reset runs the setters with the defaults and then
 * refreshes.
 */
#include "game/screens/options/sound_settings_page.h"

#include "game/audio/audio_system.h"
#include "game/foundation/parameters.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/options/options_menu_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<SoundSettingsPage> registeredSoundSettingsPage;

// Shared by the fades of music, voices and effects, which glide to a new volume. The cue volume
// has no fade and is set in one step.
constexpr float volumeFadeTime = 1.0f / 6;

}  // namespace

void SoundSettingsPage::Describe(Description& d) {
    OptionRowsPage::Describe(d);
    d.Field("sliders", &SoundSettingsPage::sliders);
    d.Field("selectors", &SoundSettingsPage::selectors);
    d.Field("steppers", &SoundSettingsPage::steppers);
    d.Method("SetBgmVolume", &SoundSettingsPage::SetBgmVolume);
    d.Method("SetVoiceVolume", &SoundSettingsPage::SetVoiceVolume);
    d.Method("SetSeVolume", &SoundSettingsPage::SetSeVolume);
    d.Method("SetCueVolume", &SoundSettingsPage::SetCueVolume);
    d.Method("SetChoiceA", &SoundSettingsPage::SetChoiceA);
    d.Method("SetChoiceB", &SoundSettingsPage::SetChoiceB);
    d.Method("ChooseAmbient", &SoundSettingsPage::ChooseAmbient);
}

void SoundSettingsPage::Awake() {
    OptionRowsPage::Awake();
    Require(sliders, *this, "sliders");
    Require(selectors, *this, "selectors");
    Require(steppers, *this, "steppers");
    Require(panels, *this, "panels");
}

void SoundSettingsPage::Start() {
    OptionRowsPage::Start();
    RefreshControls();
}

void SoundSettingsPage::SetBgmVolume(float volume) {
    Store().SetFloat(Keys().bgmVolumeKey, volume);
    SoundApi::FadeBgmTo(volume, volumeFadeTime);
}

void SoundSettingsPage::SetVoiceVolume(float volume) {
    Store().SetFloat(Keys().voiceVolumeKey, volume);
    SoundApi::FadeVoiceTo(volume, volumeFadeTime);
}

void SoundSettingsPage::SetSeVolume(float volume) {
    Store().SetFloat(Keys().seVolumeKey, volume);
    SoundApi::FadeSeTo(volume, volumeFadeTime);
}

void SoundSettingsPage::SetCueVolume(float volume) {
    Store().SetFloat(Keys().cueVolumeKey, volume);
    With<AudioSystem>([volume](AudioSystem& audio) { audio.groupVolume = volume; });
}

void SoundSettingsPage::SetChoiceA(int on) { Store().SetInt(Keys().soundChoiceKeyA, on); }
void SoundSettingsPage::SetChoiceB(int on) { Store().SetInt(Keys().soundChoiceKeyB, on); }

void SoundSettingsPage::ChooseAmbient(int theme) {
    // Selecting comes first, because the lines below ask EffectManager for the selected name and
    // cue. In a story the tune is only auditioned, and OnDisable ends that; elsewhere the theme's
    // cue is played.
    EffectManager::Select(theme);
    if (menu->IsInStory())
        SoundApi::Audition(EffectManager::GetSelectedName());
    else
        EffectManager::PlaySelectedCue();
    if (const auto startMenu = WindowRegistry::FindOpenWindow("UiScreenE"))
        EffectManager::ApplyTo(startMenu->transform);
}

void SoundSettingsPage::ResetToDefaults() {
    const SettingKeys& keys = Keys();
    // Using the setters makes each default both stored and heard. The controls are not touched
    // until RefreshControls reads the store, so that call has to stay last.
    SetBgmVolume(Parameters::GetDefaultFloat(keys.bgmVolumeKey));
    SetVoiceVolume(Parameters::GetDefaultFloat(keys.voiceVolumeKey));
    SetSeVolume(Parameters::GetDefaultFloat(keys.seVolumeKey));
    SetCueVolume(Parameters::GetDefaultFloat(keys.cueVolumeKey));
    SetChoiceA(Parameters::GetDefaultInt(keys.soundChoiceKeyA));
    SetChoiceB(Parameters::GetDefaultInt(keys.soundChoiceKeyB));
    // Theme 0 is the one a reset returns to. If it is selected already, it is not chosen again,
    // and no audition starts for it.
    if (EffectManager::IndexOfName() != 0) ChooseAmbient(0);
    RefreshControls();
}

void SoundSettingsPage::RefreshControls() {
    RefreshBgmSlider();
    RefreshCueSlider();
    // The enum's numbers are places in the list. With three sliders, 3 > 2 shows the voices, but 3
    // > 3 fails and the effects are left out. The first two sliders are not tested and must be
    // there.
    if (sliders.size() > VoiceSlider) ShowVolume(VoiceSlider, Keys().voiceVolumeKey);
    if (sliders.size() > SeSlider) ShowVolume(SeSlider, Keys().seVolumeKey);
    RefreshAmbientStepper();
    RefreshChoiceA();
    RefreshChoiceB();
}

void SoundSettingsPage::ShowVolume(Slider slider, const std::string& key) {
    At(sliders, slider)->SetRatio(Store().GetFloat(key));
}

void SoundSettingsPage::RefreshAmbientStepper() {
    if (!menu->IsInStory()) EffectManager::PlaySelectedCue();
    // The list must hold at least one stepper, as front() is undefined on an empty one. The
    // stepper's positions have to follow the order of the themes.
    steppers.front()->SetPosition(EffectManager::IndexOfName());
}

void SoundSettingsPage::RefreshChoiceA() {
    At(selectors, 0)->SetValue(Store().GetInt(Keys().soundChoiceKeyA));
}
void SoundSettingsPage::RefreshChoiceB() {
    At(selectors, 1)->SetValue(Store().GetInt(Keys().soundChoiceKeyB));
}

}  // namespace mirelane
