#pragma once

/// The system manager's flags that outlive every object of the scene. The game asks and sets them through it.
namespace mirelane::ProcessFlags {

inline bool quitting = false;     // a quit was let through; missing managers are no news any more
inline bool quitAllowed = false;  // the next request to quit passes without a question
inline bool borderless = false;   // full screen has the number 1

}  // namespace mirelane::ProcessFlags
