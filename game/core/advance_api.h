#pragma once

#include "game/core/advance_controller.h"

/// The way to the AdvanceController for the whole game. Without one nothing happens, and the answers are the
/// plain defaults.
namespace mirelane::AdvanceApi {

// What the player asks for, each for one frame.

/// Goes on, or first shows the whole line.
void RequestAdvance(bool on);
/// Puts the message window aside, or brings it back.
void RequestWindowToggle(bool on);
void RequestHistory(bool on);
void RequestBacklog(bool on);
void RequestSkip(bool on);
void RequestReturn(bool on);

// How the story goes on.

bool IsAutoRunning();
bool IsSkipRunning();
bool IsSkipHeld();
bool IsReturnRequested();
/// Skips, or goes back.
bool IsAdvanceModeActive();
void SetAutoRunning(bool on);
void SetSkipRunning(bool on);
void StopModes(bool stopAuto);
void ResetSpeed();
/// Whether the line that is shown was read before.
void SetLineRead(bool read);

// What the player may do.

bool IsInputEnabled();
void SetInputEnabled(bool on);
void SetAutoEnabled(bool on);
bool IsReturnHoldEnabled();
void SetReturnHoldEnabled(bool on);
bool IsMenuWindow1Enabled();
void SetMenuWindow1Enabled(bool on);
bool IsMenuWindow2Enabled();
void SetMenuWindow2Enabled(bool on);
bool IsBacklogEnabled();
void SetBacklogEnabled(bool on);
bool IsHistoryEnabled();
void SetHistoryEnabled(bool on);
/// The history button opens window 3.
bool GetScriptOptionFirst();
void SetScriptOptionFirst(bool on);
bool GetScriptOptionSecond();
void SetScriptOptionSecond(bool on);

/// How long the message window takes to come and go; 1 without a controller.
float GetWindowFadeTime();

// Which buttons do it.

using Buttons = AdvanceController::Buttons;
void SetAutoButtons(Buttons buttons);
void SetSkipButtons(Buttons buttons);
void SetSkipHoldButtons(Buttons buttons);
void SetReturnButtons(Buttons buttons);
void SetBacklogButtons(Buttons buttons);
void SetHistoryButtons(Buttons buttons);
void SetSpareButtons(Buttons buttons);
void SetMenuWindow2Buttons(Buttons buttons);
void SetMenuWindow1Buttons(Buttons buttons);
/// Asked once a frame while the story runs, unless the player goes on or opens the history.
void SetExtraCheck(std::function<bool()> check);
/// Opens the first menu window when its button is pressed, whatever the player may do.
bool CheckMenuWindow1Buttons();

}  // namespace mirelane::AdvanceApi
