#pragma once

#include "game/script/script_builtin.h"

// The story's lines, and the windows that they appear in.
namespace mirelane {

// Lines. Their numbers count from the first one of the script.

/// Begins a line. Its text follows in the code, and RevealMessageText shows it.
struct ShowMessageLine {
    static Flow Execute(int line);
};
struct ShowMessageText {
    static Flow Execute(int line, int textId);
};
struct RevealMessageText {
    static Flow Execute();
};
/// The thread waits for the player, and the line goes into the history.
struct WaitInput {
    static Flow Execute(ScriptArgs& args);
};

// What saves and the history keep.

/// The present state becomes what a save begins with, for a mode below 0.
struct RecordSavePoint {
    static Flow Execute(int mode);
};
/// Names this part of the story, also in the window's title. A run through the story can end here, and a save
/// begin.
struct SetEntryLabel {
    static Flow Execute(const std::string& label, bool endsRun, bool isCheckpoint);
};
struct SetEntryLabelFromText {
    static Flow Execute(int textId, bool endsRun, bool isCheckpoint);
};
/// Saves what the player has seen; the window that tells of it stays for a second.
struct ShowTimedNotice {
    static Flow Execute();
};
struct CaptureEntryState {
    static void Execute();
};

// Choices.

/// The window that the player picks from. A script opens it with the number of the flags that remember the
/// picks, and a time limit in sixtieths of a second; adds choices, by a text or its number; and shows them.
/// Its thread goes on once the window has closed.
enum class ScriptWindowCommand { Open, AddText, AddTextById, Show, Finish, Select };
struct ScriptWindow {
    static Flow Execute(ScriptArgs& args, ScriptWindowCommand command, int id, int p0, int p1, int p2,
                        int p3);
};
/// Counts from 0 in the order in which the choices were added; -1 for none.
struct GetScriptWindowSelection {
    static constexpr int dryResult = -1;
    static int Execute();
};

// Message windows. Below 0 an index means every window for what is done to it, else the current one.

struct GetCurrentItemIndex {
    static constexpr int dryResult = -1;
    static int Execute();
};
struct SetCurrentItem {
    static void Execute(int index);
};
/// 1 shows the window, any other number hides it.
struct ShowOrHideItem {
    static void Execute(int index, int show, float seconds);
};
/// Clears the window's text, at once or when the next one comes.
struct SetItemOptions {
    static void Execute(int index, bool now, bool withName);
};
/// The speaker's number; -1 for nobody.
struct GetItemLineKey {
    static constexpr int dryResult = -1;
    static int Execute(int index);
};
/// Says who speaks in the current window. The name follows in the code, unless nobody does.
struct SetMessageText {
    static void Execute(ScriptArgs& args, int unused, int speaker);
};
struct SetMessageTextById {
    static void Execute(int unused, int speaker, int nameId);
};
struct GetItemPosition {
    static float Execute(int index, int axis);
};
struct SetItemPosition {
    static void Execute(int index, int axis, float value);
};

}  // namespace mirelane
