#pragma once

#include <string>
#include <vector>

#include "game/audio/sound_api.h"
#include "game/screens/options/option_rows_page.h"
#include "game/screens/options/widgets/option_selector_item.h"
#include "game/screens/options/widgets/option_slider_item.h"
#include "game/screens/options/widgets/option_stepper_item.h"

namespace mirelane {

/// The volumes, which are heard at once; the theme of the menus; and how voices get along with the rest.
class SoundSettingsPage final : public OptionRowsPage {
public:
    /// Music and interface; then, where the page has them, voices and effects.
    std::vector<Ref<OptionSliderItem>> sliders;
    /// The selectors of choices A and B.
    std::vector<Ref<OptionSelectorItem>> selectors;
    /// The stepper of the theme.
    std::vector<Ref<OptionStepperItem>> steppers;

    void SetBgmVolume(float volume);
    void SetVoiceVolume(float volume);
    void SetSeVolume(float volume);
    void SetCueVolume(float volume);
    /// The music steps back while somebody speaks.
    void SetChoiceA(int on);
    /// Going on cuts the voice off.
    void SetChoiceB(int on);
    /// Its tune plays, in a story for as long as the page is open, and the start menu gets its weather.
    void ChooseAmbient(int theme);

    void ResetToDefaults() override;
    void Awake() override;
    void Start() override;
    void OnDisable() override { SoundApi::EndAudition(); }
    static void Describe(Description& d);

private:
    enum Slider { BgmSlider, CueSlider, VoiceSlider, SeSlider };

    void ShowVolume(Slider slider, const std::string& key);
    void RefreshBgmSlider() { ShowVolume(BgmSlider, Keys().bgmVolumeKey); }
    void RefreshCueSlider() { ShowVolume(CueSlider, Keys().cueVolumeKey); }
    /// Also plays the theme's tune, unless a story has its own.
    void RefreshAmbientStepper();
    void RefreshChoiceA();
    void RefreshChoiceB();
    void RefreshControls();
};

}  // namespace mirelane
