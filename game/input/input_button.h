#pragma once

namespace mirelane {

// clang-format off
/// The buttons the game knows. Each is also an action under the same name, and the system bundle's
/// `players.actions` says which keys and pad buttons work it. Scripts and saved options hold the numbers.
///
/// Besides these names, "A", "B", "X" and "Y" ask for the button with that letter, wherever it lies on the
/// player's pad; "Confirm" and "Cancel" are other words for "A" and "B".
enum class InputButton {
    None,                       // what no action stands for
    Up, Down, Left, Right,      // by arrow keys, the pad's cross or its left stick
    South,                      // confirms, advances the story
    East,                       // cancels, hides the message window
    West,                       // back to the start of this part
    North,                      // the backlog
    LeftShoulder,               // auto advance; the previous page of a list
    LeftTrigger,                // held: back through the story
    LeftThumb,                  // a picture back to its place
    RightShoulder,              // skip; the next page of a list
    RightTrigger,               // held: skip
    RightThumb,                 // a picture back to its size
    Start, Select,              // the side menu; on to the next part of the story; both pass over logos
    PadUp, PadDown, PadLeft, PadRight,          // arrow keys and the pad's cross alone
    StickUp, StickDown, StickLeft, StickRight,  // the left stick alone
    LookUp, LookDown, LookLeft, LookRight,      // the right stick
    PageUp, PageDown,
    WheelUp, WheelDown,
    Jump,                       // from the history back to a line
    Replay,
    Save, Load, Settings, QuickMenu, Title,
    FullScreen,
    SkipMode,                   // skip, also where its usual button does something else
    PreviousTab, NextTab,
    Special,
    ToggleBar,
    Count
};
// clang-format on
static_assert(static_cast<int>(InputButton::Count) == 46);

}  // namespace mirelane
