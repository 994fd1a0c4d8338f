#pragma once

#include <array>
#include <string_view>

#include "game/foundation/singleton.h"

namespace mirelane {

/// Ends the modes that a developer runs frame by frame.
inline constexpr std::string_view DebugExitKey = "F12";

/// Holds the developer's pause, which stops everything on the screen.
class DebugStatusDisplay final : public SingletonBehaviour<DebugStatusDisplay> {
public:
    /// Before a line that isn't selected, and before the one that is.
    static constexpr std::array<std::string_view, 2> SelectionMarks{"    ", "→ "};

    bool Paused = false;
    static bool IsPaused() { return HasInstance() && Instance()->Paused; }

    /// One frame of showing the input as the overlay's message. False when the mode is over.
    static bool ShowInputState();

    void Awake() override { CheckInstance(); }
    static void Describe(auto& v) { v.Field("Paused", &DebugStatusDisplay::Paused); }
};

}  // namespace mirelane
