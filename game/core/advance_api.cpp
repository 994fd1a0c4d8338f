#include "game/core/advance_api.h"

#include "game/core/system_api.h"

namespace mirelane::AdvanceApi {
namespace {

using Controller = AdvanceController;

bool Get(bool Controller::*field) { return With<Controller>(false, field); }
template <class T>
void Set(T Controller::*field, std::type_identity_t<T> value) {
    With<Controller>([&](Controller& c) { c.*field = std::move(value); });
}
void Request(bool Controller::Requests::*request, bool on) {
    With<Controller>([&](Controller& c) { c.requests.*request = on; });
}

}  // namespace

void RequestAdvance(bool on) { Request(&Controller::Requests::advance, on); }
void RequestWindowToggle(bool on) { Request(&Controller::Requests::windowToggle, on); }
void RequestHistory(bool on) { Request(&Controller::Requests::history, on); }
void RequestBacklog(bool on) { Request(&Controller::Requests::backlog, on); }
void RequestSkip(bool on) { Request(&Controller::Requests::skip, on); }
void RequestReturn(bool on) { Request(&Controller::Requests::goBack, on); }

bool IsAutoRunning() { return Get(&Controller::autoRunning); }
bool IsSkipRunning() { return Get(&Controller::skipRunning); }
bool IsSkipHeld() { return Get(&Controller::skipHeld); }
bool IsReturnRequested() { return Get(&Controller::returnRequested); }
bool IsAdvanceModeActive() { return With<Controller>(false, &Controller::IsAdvanceModeActive); }
void SetAutoRunning(bool on) { With<Controller>(&Controller::SetAutoRunning, on); }
void SetSkipRunning(bool on) { With<Controller>(&Controller::SetSkipRunning, on); }
void StopModes(bool stopAuto) { With<Controller>(&Controller::StopModes, stopAuto); }
void ResetSpeed() {
    if (Controller::HasInstance()) SystemApi::SetTimeScale(1);
}
void SetLineRead(bool read) { Set(&Controller::lineRead, read); }

bool IsInputEnabled() { return Get(&Controller::inputEnabled); }
void SetInputEnabled(bool on) { With<Controller>(&Controller::SetInputEnabled, on); }
void SetAutoEnabled(bool on) { With<Controller>(&Controller::SetAutoEnabled, on); }
bool IsReturnHoldEnabled() { return Get(&Controller::returnHoldEnabled); }
void SetReturnHoldEnabled(bool on) { Set(&Controller::returnHoldEnabled, on); }
bool IsMenuWindow1Enabled() { return Get(&Controller::menuWindow1Enabled); }
void SetMenuWindow1Enabled(bool on) { Set(&Controller::menuWindow1Enabled, on); }
bool IsMenuWindow2Enabled() { return Get(&Controller::menuWindow2Enabled); }
void SetMenuWindow2Enabled(bool on) { Set(&Controller::menuWindow2Enabled, on); }
bool IsBacklogEnabled() { return Get(&Controller::backlogEnabled); }
void SetBacklogEnabled(bool on) { Set(&Controller::backlogEnabled, on); }
bool IsHistoryEnabled() { return Get(&Controller::historyEnabled); }
void SetHistoryEnabled(bool on) { Set(&Controller::historyEnabled, on); }
bool GetScriptOptionFirst() { return Get(&Controller::historyOpensWindow3); }
void SetScriptOptionFirst(bool on) { Set(&Controller::historyOpensWindow3, on); }
bool GetScriptOptionSecond() { return Get(&Controller::scriptOptionSecond); }
void SetScriptOptionSecond(bool on) { Set(&Controller::scriptOptionSecond, on); }

float GetWindowFadeTime() { return With<Controller>(1.0f, &Controller::windowFadeTime); }

void SetAutoButtons(Buttons buttons) { Set(&Controller::autoButtons, std::move(buttons)); }
void SetSkipButtons(Buttons buttons) { Set(&Controller::skipButtons, std::move(buttons)); }
void SetSkipHoldButtons(Buttons buttons) { Set(&Controller::skipHoldButtons, std::move(buttons)); }
void SetReturnButtons(Buttons buttons) { Set(&Controller::returnButtons, std::move(buttons)); }
void SetBacklogButtons(Buttons buttons) { Set(&Controller::backlogButtons, std::move(buttons)); }
void SetHistoryButtons(Buttons buttons) { Set(&Controller::historyButtons, std::move(buttons)); }
void SetSpareButtons(Buttons buttons) { Set(&Controller::spareButtons, std::move(buttons)); }
void SetMenuWindow2Buttons(Buttons buttons) { Set(&Controller::menuWindow2Buttons, std::move(buttons)); }
void SetMenuWindow1Buttons(Buttons buttons) { Set(&Controller::menuWindow1Buttons, std::move(buttons)); }
void SetExtraCheck(std::function<bool()> check) { Set(&Controller::extraCheck, std::move(check)); }
bool CheckMenuWindow1Buttons() { return With<Controller>(false, &Controller::CheckMenuWindow1, true); }

}  // namespace mirelane::AdvanceApi
