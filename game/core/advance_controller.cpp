#include "game/core/advance_controller.h"

#include <limits>

#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/story/scene_geometry_helper.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/foundation/game_time.h"
#include "game/foundation/parameters.h"
#include "game/input/input_manager.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {
namespace {

const Registered<AdvanceController> registeredAdvanceController;

/// `fallback` where no scene says under which key the player's choice stands.
bool IsOn(std::string SettingKeys::*key, bool fallback) {
    const SettingKeys* keys = GameMain::GetConfigStore();
    return keys ? Parameters::GetInt(keys->*key) != 0 : fallback;
}

}  // namespace

void AdvanceController::Describe(Description& d) {
    d.Field("autoButtons", &AdvanceController::autoButtons);
    d.Field("skipButtons", &AdvanceController::skipButtons);
    d.Field("skipHoldButtons", &AdvanceController::skipHoldButtons);
    d.Field("returnButtons", &AdvanceController::returnButtons);
    d.Field("backlogButtons", &AdvanceController::backlogButtons);
    d.Field("historyButtons", &AdvanceController::historyButtons);
    d.Field("spareButtons", &AdvanceController::spareButtons);
    d.Field("menuWindow1Buttons", &AdvanceController::menuWindow1Buttons);
    d.Field("menuWindow2Buttons", &AdvanceController::menuWindow2Buttons);
    d.Field("skipTimeScale", &AdvanceController::skipTimeScale);
    d.Field("windowFadeTime", &AdvanceController::windowFadeTime);
    d.Field("historyUsesSharedWindow", &AdvanceController::historyUsesSharedWindow);
}

void AdvanceController::LetGo() {
    skipHeld = returnRequested = false;
    SystemApi::SetTimeScale(1);
    SystemApi::SetReturnRequest(false);
}

void AdvanceController::Step() {
    if (!GameMain::IsPaused()) {
        bool consumed = false;
        if (!Story::AreChoicesOpen()) {
            CheckAuto();
            CheckSkip();
            consumed = TryAdvance();
            if (consumed) autoRunning = skipRunning = false;
        } else if (IStoryLine* question = Story::CurrentLine()) {
            question->SlideIn(windowFadeTime);  // it may have been put aside while it was still written
        }
        CheckReturnHold();
        // Until the scene runs no window opens above it: under one it could not get ready.
        if (historyEnabled && !consumed && !CheckHistory()) {
            InvokeExtraCheck();
            if (!CheckBacklog() && !CheckMenuWindow2()) CheckMenuWindow1(false);
        }
        SystemApi::SetTimeScale(IsSkipping() ? skipTimeScale : 1);
        SystemApi::SetReturnRequest(returnRequested);
    }
    requests = {};
    if (Story::messages)
        Story::messages->ShowAdvanceMode(autoRunning, skipRunning || skipHeld, skipTimeScale);
}

void AdvanceController::WatchReturn() {
    lineTime = 0;
    CheckReturnHold();
    SystemApi::SetReturnRequest(returnRequested);
    requests = {};
}

bool AdvanceController::IsSkipping() const {
    if (Story::AreChoicesOpen()) return false;
    return skipHeld || (skipRunning && (lineRead || !IsOn(&SettingKeys::messageChoiceKeyA, true)));
}

bool AdvanceController::TryAdvance() {
    IStoryLine* line = Story::CurrentLine();
    const bool toggle = requests.windowToggle && inputEnabled;
    const bool wantsAdvance = requests.advance && inputEnabled;

    // An aside message window takes no advance. Skipping lines and the automatic advance count as one.
    const bool canAdvance = line && line->IsSlidIn();
    const bool click = canAdvance && wantsAdvance;
    bool skip = canAdvance && IsSkipping();

    const auto completeReveal = [&] {
        line->CompleteReveal();
        if (Story::effects) Story::effects->SkipTransition();
    };

    if (ThreadStateApi::GetWaitFlag(-1, ThreadStateApi::WaitFlag::InputWait)) {
        const bool speaks = Story::sound && Story::sound->IsVoicePlaying(-1);
        const float pause = GameMain::GetSpeedSetting();
        lineTime = speaks ? std::numeric_limits<float>::infinity() : lineTime + GameTime::DeltaTime();
        if (canAdvance && autoRunning && !speaks && !line->IsRevealing() &&
            lineTime > line->ReadingTime(pause)) {
            autoCountdown -= GameTime::DeltaTime();
            if (autoCountdown < 0) {
                autoCountdown = pause;
                skip = true;
            }
        }
        if (skip || click) {
            if (line->IsRevealing())
                completeReveal();
            else
                GoOn();
        }
    }
    const bool waitsForReveal = ThreadStateApi::GetWaitFlag(-1, ThreadStateApi::WaitFlag::DisplayWait);
    if (line && (skip || click) && waitsForReveal && line->IsRevealing()) completeReveal();

    if (line && toggle) {
        if (line->IsSlidIn())
            line->SlideOut(windowFadeTime);
        else
            line->SlideIn(windowFadeTime);
    }
    return toggle || click;
}

void AdvanceController::CutVoices() const {
    if (inputEnabled && Story::sound && IsOn(&SettingKeys::soundChoiceKeyB, false))
        Story::sound->StopVoices();
}

/// The line is done with, and every thread that waited for the player runs again.
void AdvanceController::GoOn() {
    lineTime = 0;
    CutVoices();
    if (Story::messages) Story::messages->HideWaitMarks();
    if (Story::history) Story::history->CommitAll();
    ThreadStateApi::SetWaiting(-1, false);
}

bool AdvanceController::CheckAuto() {
    if (!autoEnabled || !InputManager::IsAnyPressed(autoButtons)) return false;
    returnRequested = false;
    autoRunning = !autoRunning;
    if (autoRunning) {
        autoCountdown = GameMain::GetSpeedSetting();
        skipRunning = false;
    }
    return true;
}

bool AdvanceController::CheckSkip() {
    const bool held = InputManager::IsAnyHeld(skipHoldButtons);
    const bool toggles = !held && inputEnabled && InputManager::IsAnyPressed(skipButtons);
    skipHeld = inputEnabled && (held || requests.skip);
    if (toggles) skipRunning = !skipRunning;
    const bool begins = toggles && skipRunning;
    if (begins) autoRunning = false;
    if (toggles || skipHeld) returnRequested = false;
    return held || begins;
}

bool AdvanceController::CheckReturnHold() {
    returnRequested = returnHoldEnabled && (InputManager::IsAnyHeld(returnButtons) || requests.goBack);
    return returnRequested;
}

bool AdvanceController::CheckHistory() const {
    if (!requests.history && !InputManager::IsAnyPressed(historyButtons)) return false;
    if (historyOpensWindow3) return static_cast<bool>(WindowManager::Open(WindowId::SideMenu));
    if (historyUsesSharedWindow) GameMain::GetSharedWindow();
    return false;
}

bool AdvanceController::CheckBacklog() const {
    const bool wanted = requests.backlog || InputManager::IsAnyPressed(backlogButtons);
    if (!wanted || returnRequested || SystemApi::IsOverlayOpen() || SceneGeometryHelper::HasWheel())
        return false;
    if (backlogEnabled && Story::history && Story::history->CountLines() > 0) {
        const auto window = WindowManager::Open(WindowId::History);
        if (!window) return false;
        window->builtCallback = [](GameObject&) { SystemApi::SetOverlayOpen(true); };  // it may never come
        UiPageManager::FadeOut(-1);
        UiPageManager::SetMenuInputEnabled(false);
        return true;
    }
    if (historyUsesSharedWindow) GameMain::GetSharedWindow();
    return false;
}

bool AdvanceController::CheckMenuWindow1(bool force) const {
    const bool allowed = force || (inputEnabled && menuWindow1Enabled);
    return allowed && InputManager::IsAnyPressed(menuWindow1Buttons) && GameApi::OpenMenuWindow1();
}

bool AdvanceController::CheckMenuWindow2() const {
    const bool allowed = inputEnabled && menuWindow2Enabled;
    return allowed && InputManager::IsAnyPressed(menuWindow2Buttons) && GameApi::OpenMenuWindow2();
}

void AdvanceController::SetAutoRunning(bool on) {
    autoRunning = on;
    if (on) skipRunning = skipHeld = returnRequested = false;
}

void AdvanceController::SetSkipRunning(bool on) {
    skipRunning = on;
    if (on) autoRunning = skipHeld = returnRequested = false;
}

void AdvanceController::StopModes(bool stopAuto) {
    if (stopAuto) autoRunning = false;
    if (skipRunning) skipRunning = skipHeld = returnRequested = false;
}

void AdvanceController::StopAndResetSpeed() {
    autoRunning = skipRunning = false;
    SystemApi::SetTimeScale(1);
}

void AdvanceController::SetAutoEnabled(bool on) {
    autoEnabled = on;
    if (!on) autoRunning = false;
}

void AdvanceController::SetInputEnabled(bool on) {
    inputEnabled = on;
    if (!on) skipRunning = skipHeld = false;
}

}  // namespace mirelane
