#pragma once

#include <functional>
#include <string>

/// The player's window. It does what `application.window` says and reports what the player does as input.
namespace engine::Window {

/// Raises an error when there is no display. Should it go away later, as when the player logs out, the
/// program ends with what `onLoss` returns.
void Open(std::function<int()> onLoss);
/// No longer once the display has gone away, or the system wants the program to end.
bool CanAsk();
void Close();
/// In a small window of its own, until the player closes that. Needs no open one.
void ShowError(const std::string& text);

/// Before a frame: what happened since the last one.
void TakeEvents();
/// After a frame: size, mode, title and cursor become what the game wants by now, and the picture is shown.
void Show();

}  // namespace engine::Window
