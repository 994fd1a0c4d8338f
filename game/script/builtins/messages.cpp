/*
 * Runs the script's calls for story lines, choices and message windows. A line passes through
 * three calls: one of the two that begin it hands its text or number to the current window,
 * RevealMessageText starts showing the text, and WaitInput holds the thread for the player. A call
 * that has to wait gives Flow::Retry and starts again from its top, so what stands before a Retry
 * must bear being repeated. Nearly all state lives in the window manager, the choice window, the
 * entry store and Story, whose members may be null.
 */
#include "game/script/builtins/messages.h"

#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/message/choices/script_window_controller.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/message_window_service.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/object_display_manager.h"
#include "game/script/builtins/axis.h"

namespace mirelane {
namespace {

// Shared by both ways to give a name, so that a name from the code and one by number fade alike.
constexpr float nameFade = 1.0f / 12;

/// Waits until the stage is ready and the player has not put the window aside.
Flow BeginLine(int line, int textId, float letterTime) {
    // Everything down to the last Retry may run many times for one line, so only showing and
    // blanking the window belong there. The text is set after it, once for each line.
    const auto window = ObjectDisplayManager::GetCurrentItem();
    const bool isStageReady = Story::AreObjectsReady();
    if (window && isStageReady) {
        // A window that is put aside keeps its old text, since this return comes before the one
        // that blanks it.
        if (!window->IsSlidIn()) return Flow::Retry;
        // If this starts a fade, the check below already sees it in the same pass and waits for
        // its end.
        if (!window->IsShown()) window->Show(AdvanceApi::GetWindowFadeTime());
    }
    if (!isStageReady || (window && window->IsFading())) {
        // The line before must not stand under the name of whoever speaks next.
        if (window) window->GetMessagePanel()->Blank();
        return Flow::Retry;
    }
    // The stage was found ready above, so whatever waited for this line can appear together with
    // it.
    if (Story::objects) Story::objects->RevealAll();
    GameApi::MarkLineRead(line);
    const bool wasRead = GameApi::IsLineRead(line);
    if (window) {
        window->SetTextById(textId, letterTime);
        window->SetReadTextColour(wasRead);
    }
    AdvanceApi::SetLineRead(wasRead);

    // Lets the script go straight on at normal speed, and also in a fast run over a line that was
    // read. What remains is a line new to the player that is met in a fast run.
    if (wasRead || !SystemApi::IsFastForward()) return Flow::Next;
    AdvanceApi::ResetSpeed();
    GameApi::SetSkipBlocked(false);  // a run through the story ends at what is new to the player
    // The line is already set up, so this must not be a Retry, which would begin it again.
    return Flow::EndFrame;
}

// Opens the window for choices once no fast run is on and the text before it is being shown. Until
// then it gives Retry, and the first step is simply repeated.
Flow OpenChoices(int flagBank, float timeLimit, int firstParameter, int secondParameter) {
    AdvanceApi::SetMenuWindow2Enabled(false);
    if (SystemApi::IsFastForward()) {
        GameApi::SetSkipBlocked(false);  // a run through the story ends where the player has a say
        // The window is not opened in this pass. The next one asks again whether the run is over.
        return Flow::Retry;
    }
    // Without a current window this gives Next, so choices can also open where no message window
    // is. While the window fades, it holds the choices back.
    if (RevealMessageText::Execute() == Flow::Retry) return Flow::Retry;
    With<ScriptWindowController>(&ScriptWindowController::ShowAsync, flagBank, timeLimit, firstParameter,
                                 secondParameter);
    return Flow::Next;
}

// The common end of both ways to set a label. They store the label before they come here, so the
// state is pushed with the new one in place.
Flow RecordLabel(bool endsRun, bool isCheckpoint) {
    // Kept in a variable because the next step ends the run, and the return value still has to
    // know that there was one.
    const bool endsHere = endsRun && SystemApi::IsFastForward();
    if (endsHere) GameApi::SetSkipBlocked(false);
    EntryStore::PushState(false);
    if (isCheckpoint) EntryStore::CaptureSnapshot(true);
    return endsHere ? Flow::EndFrame : Flow::Next;
}

}  // namespace

// The -1 stands in the place of a text's number, as the text of such a line follows in the code.
Flow ShowMessageLine::Execute(int line) { return BeginLine(line, -1, 0); }

Flow ShowMessageText::Execute(int line, int textId) {
    // In a fast run the letters get no time of their own; otherwise it is the player's setting,
    // which RevealMessageText passes on as well.
    return BeginLine(line, textId, SystemApi::IsFastForward() ? 0 : GameMain::GetWaitTimeSetting());
}

Flow RevealMessageText::Execute() {
    const auto window = ObjectDisplayManager::GetCurrentItem();
    if (!window) return Flow::Next;
    if (window->IsFading()) return Flow::Retry;
    // While skipping, -1 goes to the window in place of the time for a letter.
    window->StartReveal(AdvanceApi::IsSkipRunning() ? -1 : GameMain::GetWaitTimeSetting());
    return Flow::Next;
}

Flow WaitInput::Execute(ScriptArgs& args) {
    ThreadStateApi::SetWaiting(args.ThreadId(), true);
    GameApi::EnterClickWait(true);
    // The call itself is done. What holds the thread is its waiting flag and not a Retry, which
    // would enter the wait anew.
    return Flow::EndFrame;
}

Flow RecordSavePoint::Execute(int mode) {
    if (mode < 0) {
        // A fast run asks for no thumbnail, but the state is pushed all the same. For a mode of 0
        // or more the call just ends the frame.
        if (Story::saves && !SystemApi::IsFastForward()) Story::saves->RequestThumbnailCapture(false);
        EntryStore::PushState(false);
    }
    return Flow::EndFrame;
}

Flow SetEntryLabel::Execute(const std::string& label, bool endsRun, bool isCheckpoint) {
    EntryStore::SetScriptLabel(label);
    // The title is read back from the store, so the label has to be set first.
    GameMain::UpdateWindowTitle(EntryStore::GetScriptLabel());
    return RecordLabel(endsRun, isCheckpoint);
}

Flow SetEntryLabelFromText::Execute(int textId, bool endsRun, bool isCheckpoint) {
    // The store gets the number along with the text, unlike for a label that comes as plain text.
    EntryStore::SetScriptLabel(SystemApi::GetText(textId), textId);
    GameMain::UpdateWindowTitle(std::nullopt);
    return RecordLabel(endsRun, isCheckpoint);
}

Flow ShowTimedNotice::Execute() {
    GameApi::MarkCurrentLineRead();
    MessageWindowService::ShowTimed(1);
    return Flow::EndFrame;
}

void CaptureEntryState::Execute() {
    if (Story::history) Story::history->CaptureSystemState();
}

// Choices.

Flow ScriptWindow::Execute(ScriptArgs& args, ScriptWindowCommand command, int id, int p0, int p1, int p2,
                           int p3) {
    using enum ScriptWindowCommand;
    using Window = ScriptWindowController;
    // What the four numbers mean depends on the command: a choice takes them all, Open reads p0 as
    // its time limit and passes on p1 and p2, and Show takes p0 as a yes or no.
    const Window::ChoiceParameters parameters{p0, p1, p2, p3};
    // Open only starts the window, so the commands that fill it wait here until it is ready. The
    // comparison relies on the order of the enum: a new command between AddText and Finish waits
    // too, while Open and Select must stay outside.
    if (command >= AddText && command <= Finish && !Window::IsReady()) return Flow::Retry;
    switch (command) {
        // A p0 of 90 gives 1.5 seconds. The cast comes before the division, which would otherwise
        // cut that down to 1.
        case Open: return OpenChoices(id, static_cast<float>(p0) / 60, p1, p2);
        case AddText:
            // A string that can't be resolved is passed on as an empty text. Leaving it out would
            // shift the numbers of the choices after it, as they count in the order of adding.
            With<Window>(&Window::AddChoiceText, args.ResolveString(id, true).value_or(""), parameters);
            return Flow::Next;
        case AddTextById: With<Window>(&Window::AddChoiceTextId, id, parameters); return Flow::Next;
        case Show:
            With<Window>(&Window::Show, id, p0 != 0);
            EntryStore::CaptureSnapshot(true);
            return Flow::EndFrame;
        case Finish: With<Window>(&Window::FinishGroup); return Flow::Next;
        case Select: Window::SetSelection(id); return Flow::Next;
    }
    // Reached only by a number that is none of the commands.
    return Flow::EndFrame;
}

int GetScriptWindowSelection::Execute() { return ScriptWindowController::GetSelection(); }

// Message windows.

int GetCurrentItemIndex::Execute() { return ObjectDisplayManager::GetCurrentIndex(); }
void SetCurrentItem::Execute(int index) { ObjectDisplayManager::SetCurrentIndex(index); }

void ShowOrHideItem::Execute(int index, int show, float seconds) {
    if (show == 1)
        ObjectDisplayManager::ShowItem(index, seconds);
    else
        ObjectDisplayManager::HideItem(index, seconds);
}

void SetItemOptions::Execute(int index, bool now, bool withName) {
    ObjectDisplayManager::ClearItem(index, now, withName);
}

int GetItemLineKey::Execute(int index) { return ObjectDisplayManager::GetItemSpeakerId(index); }

void SetMessageText::Execute(ScriptArgs& args, int, int speaker) {
    const auto window = ObjectDisplayManager::GetCurrentItem();
    if (!window) return;
    // Any speaker below 0 is stored as -1, so that "nobody" has a single number: -5 becomes -1 as
    // well.
    window->SetSpeakerId(std::max(speaker, -1));
    // The name is read only if somebody speaks, since otherwise none follows in the code.
    window->SetName(speaker < 0 ? "" : args.ReadJoinedString(), nameFade);
}

void SetMessageTextById::Execute(int, int speaker, int nameId) {
    const auto window = ObjectDisplayManager::GetCurrentItem();
    if (!window) return;
    window->SetSpeakerId(std::max(speaker, -1));
    // Without a speaker the name's number is ignored and the name is emptied.
    if (speaker < 0)
        window->SetName("", nameFade);
    else
        window->SetNameById(nameId, nameFade);
}

float GetItemPosition::Execute(int index, int axis) {
    return ReadAxis(ObjectDisplayManager::GetItemLocalPosition(index), axis);
}

void SetItemPosition::Execute(int index, int axis, float value) {
    // The manager takes a whole position, so the present one is read first and a single coordinate
    // replaced. For a number that is no axis, the position goes back as it was.
    Vector3 position = ObjectDisplayManager::GetItemLocalPosition(index);
    if (float* coordinate = AxisOf(position, axis)) *coordinate = value;
    ObjectDisplayManager::SetItemLocalPosition(index, position);
}

}  // namespace mirelane
