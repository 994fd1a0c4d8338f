#pragma once

#include <functional>

#include "game/foundation/singleton.h"
#include "game/input/input_button.h"

namespace mirelane {

/// Decides when the story goes on from the line it waits at: when the player wants it to, by itself after a
/// while, or at once while lines are skipped. Stands beside the GameStateController, which steps it while
/// the story runs. Others reach it by `AdvanceApi`.
class AdvanceController final : public SingletonBehaviour<AdvanceController> {
public:
    using Buttons = std::vector<InputButton>;

    Buttons autoButtons{InputButton::LeftShoulder};
    Buttons skipButtons{InputButton::RightShoulder};
    Buttons skipHoldButtons{InputButton::RightTrigger};
    Buttons returnButtons{InputButton::LeftTrigger};
    Buttons backlogButtons{InputButton::North};
    Buttons historyButtons{InputButton::West};
    Buttons spareButtons{InputButton::Up};  // for a scene's own use
    Buttons menuWindow2Buttons{InputButton::Select};
    Buttons menuWindow1Buttons{InputButton::Start};
    float skipTimeScale = 20;
    float windowFadeTime = 1.0f / 6;  // of the message window, when the player puts it aside
    /// Where history and backlog may not open, the window that all screens share does.
    bool historyUsesSharedWindow = false;

    // What the player may do. Scripts switch these, and snapshots keep them.
    bool autoEnabled = true;
    bool inputEnabled = true;  // going on, skipping and the menus
    bool returnHoldEnabled = true;
    bool menuWindow2Enabled = true;
    bool menuWindow1Enabled = true;
    bool historyOpensWindow3 = true;  // the first option for scripts
    bool scriptOptionSecond = true;
    bool backlogEnabled = true;

    // How the story goes on now.
    bool autoRunning = false;
    bool skipRunning = false;  // over lines that were read before, or over all as the player has set it
    bool skipHeld = false;     // over all lines, as long as the player holds a button
    bool returnRequested = false;
    bool lineRead = false;  // the line was read before

    /// The scene runs, so there is a history to look at.
    bool historyEnabled = false;

    /// What windows and gestures ask for, each for one frame.
    struct Requests {
        bool advance = false, windowToggle = false;
        bool history = false, backlog = false, skip = false, goBack = false;
    } requests;
    /// A scene's own look at the buttons.
    std::function<bool()> extraCheck;

    /// Called before each frame of the story: what the player holds, and the pace, only count while it runs.
    void LetGo();
    /// Once a frame while the story runs.
    void Step();
    /// Looks, while the story is led back to an earlier line, whether the player wants to go on like that.
    void WatchReturn();

    /// Of these at most one is on.
    void SetAutoRunning(bool on);
    void SetSkipRunning(bool on);
    void StopModes(bool stopAuto);
    /// Nothing goes on by itself, and the story has its usual pace.
    void StopAndResetSpeed();
    void SetAutoEnabled(bool on);
    void SetInputEnabled(bool on);
    bool IsAdvanceModeActive() const { return skipRunning || skipHeld || returnRequested; }

    /// True when the player did something about the line.
    bool TryAdvance();
    /// For whoever leads the story on. Voices go on to their end, unless the player has it otherwise.
    void CutVoices() const;
    // What the buttons and the requests mean. Each tells whether it has acted.
    bool CheckAuto();
    /// Skipping begins, or its button is held.
    bool CheckSkip();
    bool CheckReturnHold();
    bool CheckHistory() const;
    bool CheckBacklog() const;
    bool InvokeExtraCheck() const { return extraCheck && extraCheck(); }
    // These open a menu window when its button is pressed; with `force` whatever the player may do.
    bool CheckMenuWindow1(bool force) const;
    bool CheckMenuWindow2() const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(autoEnabled, inputEnabled, returnHoldEnabled, menuWindow2Enabled, menuWindow1Enabled,
                historyOpensWindow3, scriptOptionSecond, backlogEnabled);
    }

    void Awake() override { CheckInstance(); }
    static void Describe(Description& d);

private:
    /// Lines are passed over, also the present one.
    bool IsSkipping() const;
    void GoOn();

    float autoCountdown = 0;  // seconds to the next advance, once the line was read or heard
    float lineTime = 0;       // for which the present line could be read; endless for one that was heard
};

}  // namespace mirelane
