#pragma once

/// What `UiButtonItem::Press` is given. The code picks the press's sound, from tables in prefabs that go by
/// these numbers, and of several presses in a frame the highest one is heard.
namespace mirelane::PressCode {

// What an item does by itself.
constexpr int Entered = 0, Left = 1, Deselected = 2, Selected = 3, Released = 4, Pressed = 5;
constexpr int Clicked = 7, Submitted = 8;

// What a screen makes of it.
constexpr int Cancel = 6, Confirm = 7;

}  // namespace mirelane::PressCode
