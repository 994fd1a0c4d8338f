#pragma once

#include "game/script/script_builtin.h"

// Built-ins that only end the thread's frame.
namespace mirelane {

struct WaitFrame {
    static Flow Execute() { return Flow::EndFrame; }
};
/// Scripts give a number that means nothing.
struct YieldFrame {
    static Flow Execute(int) { return Flow::EndFrame; }
};
struct YieldFrameAlt : YieldFrame {};

}  // namespace mirelane
