#pragma once

#include "game/animation/looks/display_state.h"
#include "game/animation/looks/screen_effect_params.h"
#include "game/animation/looks/tint_set.h"
#include "game/core/story/story.h"
#include "game/foundation/singleton.h"
#include "game/script/script_runtime.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

class AdvanceController;

/// Switches of the running story. They are saved by number.
enum class StoryFlag {
    MenuLocked = 0,   // the player can't open the second menu
    SkipBlocked = 1,  // only noted
    Prepared = 2,     // only noted
    LineMarkA = 6,    // only noted, as is the next one
    LineMarkB = 7,
    RecordsLines = 8,  // lines go into the history
    Started = 12,      // there is a story
    LookAheadHeld = 16,
    Count = 17
};

/// Owns the running story: its script threads, and when they run. They do while the page of the scene can be
/// used, so a menu above it lets them rest. Stands on the scene's prefab, beside an AdvanceController;
/// `GameApi` is the way in for everybody else.
class GameStateController final : public SingletonBehaviour<GameStateController> {
public:
    /// The labels in the menu windows: the first one's when there is a checkpoint, and when not; the
    /// second one's.
    std::array<std::string, 3> menuLabelKeys;
    /// The group of the page that the scene is on.
    Ref<UiItemGroup> menuGroup;

    /// Only from NewGame to ReleaseScript.
    std::unique_ptr<ScriptRuntime> runtime;
    FlagSet stateFlags{static_cast<int>(StoryFlag::Count)};
    Ref<AdvanceController> advance;

    // The look of the whole screen.
    Ref<TintSet> tint;
    const std::shared_ptr<DisplayState> display = std::make_shared<DisplayState>();
    const std::shared_ptr<ScreenEffectParams> screenEffect = std::make_shared<ScreenEffectParams>();
    /// For the animations that scripts start next.
    std::optional<ValueCurve> sharedCurve;

    bool isStarted = false;  // the scene can be seen
    // Two numbers of the last line that went into the history; -1 for none.
    std::int32_t recordedLineValue = -1, recordedLineId = -1;

    /// Begins the story of a script at a label. Does nothing while there is one.
    void NewGame(std::span<const int> stackSizes, Bytes script, std::uint32_t entryKey);
    void ReleaseScript();
    /// Once a frame, with the story's time.
    void Tick(float deltaTime);
    /// Nothing lies above the scene, or is about to, that wants the player for itself.
    bool CanRun() const;
    /// The story is not over yet.
    bool IsStoryActive() const { return step < Step::Ended; }
    /// A snapshot is being read. The story rests until all of it is there.
    bool IsRestoring() const { return snapshotReads > 0; }

    /// Runs through the story without showing anything, some milliseconds in each call. True when no script
    /// runs any more; until then it wants to be called once a frame.
    bool RunScriptUntilIdle();
    void SetSkipBlocked(bool blocked);

    // Lines.

    /// The story waits at its line, which goes into the history unless it is there.
    void EnterClickWait(bool asLine);
    /// Lines go by their offset in the main script.
    void MarkLineReadAt(std::int32_t offset);
    bool IsLineRead(std::int32_t offset) const;

    /// The first message window becomes the one that scripts write to.
    static void ResetCurrentItem();
    /// The thread begins another script when its run ends.
    void SetPendingCode(int thread, Bytes script, std::uint32_t entryKey);

    // The windows that the player opens above the story. False when one is open, or none comes.
    bool OpenMenuWindow1();
    bool OpenMenuWindow2();

    // The look of the whole screen.

    /// Display values are kinds 23 to 25, tints 26 and 27; below 0 any of them.
    bool IsEffectActive(int kind) const;
    /// Values whose animation moves, and tints that are held.
    bool IsEffectRunning(int kind) const;
    /// Lays the display state over all layers of the screen, or takes it away.
    void ApplyCameraState(bool on);
    /// The same for the screen effect.
    void ApplyCurve(bool on);

    // The whole running state, which every snapshot ends with.

    void WriteState(ByteStreamWriter& writer);
    Task<> ReadStateAsync(SharedReader reader);

    void Awake() override;
    bool OnApplicationQuit() override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    enum class Step { WaitReady, Running, MenuWindow, Ending, Ended };

    void StepRunning(float deltaTime);
    bool IsAnyThreadRunning() const { return runtime && runtime->IsThreadRunning(-1); }
    /// `Link` is the controller that its content must have.
    template <class Link>
    bool OpenMenuWindow(int id, std::size_t labelKey);
    /// The number of the main script's first line.
    std::int32_t ReadBase() const;
    static bool IsAnyEffect(int kind, const std::function<bool(int)>& isValue,
                            const std::function<bool(int)>& isTint);
    void EndFastForward();

    template <class Stream>
    void SerialiseOwnState(Stream& s);

    Step step = Step::WaitReady;
    bool isFastForwarding = false;
    int snapshotReads = 0;
    Ref<UiPage> menuWindow;
};

}  // namespace mirelane
