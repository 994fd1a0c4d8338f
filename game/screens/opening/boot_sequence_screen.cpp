/*
 * Walks two panels and then the game's settings through a state machine: each Tick does the work
 * of the current stage and moves on with GoTo, so that no wait blocks a frame. The first panel
 * fades in, stays and fades out; the second fades in, stays and goes under the page cover. Once
 * the cover is closed and the launcher is ready, the stored sound levels take effect and the
 * following window is opened. The screen keeps busy set until that window has arrived or failed.
 */
#include "game/screens/opening/boot_sequence_screen.h"

#include <string>
#include <string_view>

#include "game/animation/looks/view_component.h"
#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/message/notice/message_window_service.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/opening/window_launcher.h"
#include "game/screens/options/option_values.h"

namespace mirelane {
namespace {

const Registered<BootSequenceScreen> registeredBootSequenceScreen;
const Registered<BootSequenceItems> registeredBootSequenceItems;

constexpr std::string_view firstRunWindow = "first-language", postNoticeWindow = "logo";
constexpr int languageChosenVariable = 62;
constexpr float panelFadeTime = 0.5f, levelFadeTime = 1.0f / 6;

// Takes a pointer to member, so that one null check of the config store serves every setting.
// Without a store the key is an empty string.
std::string KeyOf(std::string SettingKeys::*key) {
    const SettingKeys* keys = GameMain::GetConfigStore();
    return keys ? keys->*key : "";
}

float LevelOf(std::string SettingKeys::*key) { return Parameters::GetFloat(KeyOf(key)); }

/// The system's language, and the first theme.
void KeepFirstSettings() {
    constexpr int thatOfTheSystem = 43, english = static_cast<int>(GameLanguage::English);
    int language = With<SystemManager>(english, &SystemManager::ResolveLanguage, thatOfTheSystem);
    // A negative index means that the options don't list this language. English steps in before
    // anything is stored, so that the setting and the language agree.
    if (OptionValues::IndexOf(language) < 0) language = english;
    // The setting keeps the position in the list of options, while SetLanguageIndex below gets the
    // language's own value. The two numbers must not be mixed up.
    Parameters::SetInt(KeyOf(&SettingKeys::messageValueKey), OptionValues::IndexOf(language));
    SystemManager::SetLanguageIndex(language);
    EffectManager::SelectFirst();
    MessageWindowService::ShowTimed(1);
}

}  // namespace

void BootSequenceScreen::Describe(Description& d) {
    d.Field("bootName", &BootSequenceScreen::bootName);
    d.Field("firstPanel", &BootSequenceScreen::firstPanel);
    d.Field("secondPanel", &BootSequenceScreen::secondPanel);
    d.Field("holdTime", &BootSequenceScreen::holdTime);
    d.Method("Skip", &BootSequenceScreen::Skip);
}

void BootSequenceScreen::Awake() {
    Validate();
    ResetPanelAlpha();
}

void BootSequenceScreen::Validate() {
    FindItemGroup();
    if (bootName.empty()) throw NullReference(ToText() + " has no bootName");
    Require(firstPanel, *this, "firstPanel");
    Require(secondPanel, *this, "secondPanel");
    CloseMenuWindow(postNoticeWindow);
}

// Both panels start at 0, because the stages only fade towards 1 from here: the first one in
// Begin, the second in SwapPanels.
void BootSequenceScreen::ResetPanelAlpha() {
    ViewOf(firstPanel).SetAlphaFactor(0);
    ViewOf(secondPanel).SetAlphaFactor(0);
}

// The result says whether the screen is running, not whether the wait was cut short: during a fade
// it is true as well, and the timer stays as it is. Setting the timer to 0 is enough, since the
// next CountDown takes a frame off and finds nothing left.
bool BootSequenceScreen::Skip() {
    if (!IsRunning()) return false;
    if (!ViewOf(secondPanel).animating && !ViewOf(firstPanel).animating) timer = 0;
    return true;
}

void BootSequenceScreen::Tick(float) {
    ViewComponent &first = ViewOf(firstPanel), &second = ViewOf(secondPanel);
    switch (Current<Stage>()) {
        case Stage::Begin:
            UiPageManager::SetMenuInputEnabled(true);
            DisplayAnim::PlayMaterialFade(first, 1, panelFadeTime);
            return GoTo(Stage::FirstComes);
        case Stage::FirstComes:
            if (first.animating) return;
            // Set only after the fade, so the first panel stays at full strength for the whole
            // holdTime.
            timer = holdTime;
            return GoTo(Stage::FirstStays);
        case Stage::FirstStays:
            if (IsSkipPressed()) timer = 0;
            if (!CountDown()) return;
            DisplayAnim::PlayMaterialFade(first, 0, panelFadeTime);
            return GoTo(Stage::FirstGoes);
        case Stage::FirstGoes:
            if (!first.animating) SwapPanels();
            return;
        case Stage::SecondStays:
            // This stage already runs while the panel fades in, so the key has to check for the
            // fade itself. FirstStays begins after its fade and needs no such check.
            if (IsSkipPressed() && !second.animating) timer = 0;
            if (!CountDown()) return;
            UiPageManager::FadeOut(-1);
            return GoTo(Stage::Covering);
        case Stage::Covering:
            if (!second.animating && !UiPageManager::IsBusy()) GoTo(Stage::Apply);
            return;
        case Stage::Apply:
            if (WindowLauncher::IsReadyToOpen()) ApplySettings();
            return;
        case Stage::Leave: return Leave();
        case Stage::Done: return;
    }
}

void BootSequenceScreen::SwapPanels() {
    // Here the wait starts together with the fade. With the default holdTime of 3 and a fade of
    // 0.5, the second panel is at full strength for about 2.5 seconds.
    timer = holdTime;
    firstPanel->gameObject->SetActive(false);
    secondPanel->gameObject->SetActive(true);
    DisplayAnim::PlayMaterialFade(ViewOf(secondPanel), 1, panelFadeTime);
    GoTo(Stage::SecondStays);
}

void BootSequenceScreen::ApplySettings() {
    UiPageManager::SetMenuInputEnabled(true);
    ApplyBgmLevel();
    ApplyVoiceLevel();
    ApplySeLevel();
    ApplyCueLevel();

    const bool hasSystemData = SystemDataSaver::WhatWasFound() == SystemDataSaver::Found::Settings;
    if (!hasSystemData) KeepFirstSettings();
    const VariableTable* variables = SystemManager::GetVariableTable();
    // Settings can exist without a choice of language, for the variable may still be 0. The
    // first-run window then opens again, although KeepFirstSettings is left out.
    const bool hasChosen = hasSystemData && variables && variables->GetInt(languageChosenVariable) != 0;
    nextWindow = WindowRegistry::Open(hasChosen ? postNoticeWindow : firstRunWindow, menuSortOrder);
    GoTo(Stage::Leave);
}

// Called each frame in its stage until the window has arrived or failed; a pending one leaves both
// busy and the stage untouched.
void BootSequenceScreen::Leave() {
    const Arrival arrival = CheckArrival(nextWindow);
    if (arrival == Arrival::Pending) return;
    // Better in the system's language than not at all.
    if (arrival == Arrival::Failed) WindowRegistry::Open(postNoticeWindow, menuSortOrder);
    busy = false;
    GoTo(Stage::Done);
}

void BootSequenceScreen::ApplyBgmLevel() {
    SoundApi::FadeBgmTo(LevelOf(&SettingKeys::bgmVolumeKey), levelFadeTime);
}
void BootSequenceScreen::ApplyVoiceLevel() {
    SoundApi::FadeVoiceTo(LevelOf(&SettingKeys::voiceVolumeKey), levelFadeTime);
}
void BootSequenceScreen::ApplySeLevel() {
    SoundApi::FadeSeTo(LevelOf(&SettingKeys::seVolumeKey), levelFadeTime);
}
// Unlike the other three levels this one is written straight to the audio system, without a fade.
void BootSequenceScreen::ApplyCueLevel() {
    With<AudioSystem>([](AudioSystem& audio) { audio.groupVolume = LevelOf(&SettingKeys::cueVolumeKey); });
}

}  // namespace mirelane
