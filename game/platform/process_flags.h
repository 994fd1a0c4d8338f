#pragma once

/// They outlive every object of the scene.
namespace mirelane::ProcessFlags {

inline bool quitting = false;     // a quit was let through; missing managers are no news any more
inline bool quitAllowed = false;  // the next request to quit passes without a question
inline bool borderless = false;   // full screen means a borderless window

/// 0 exclusive full screen, 1 borderless window, 3 window.
inline int GetScreenMode(bool windowed) { return windowed ? 3 : borderless ? 1 : 0; }

}  // namespace mirelane::ProcessFlags
