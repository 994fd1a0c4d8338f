/*
 * Decides in each frame which script threads rest. The setters note what a thread waits for as
 * flags in the runtime, with one float for the time left and one int for a voice. UpdateWaits then
 * asks MustWait about each thread and skips the frame of those that still wait; on the way, timers
 * count down and the flags of finished timers, transitions and pages are lowered. As a thread has
 * a single float, a new timed wait replaces the earlier time.
 */
#include "game/core/story/thread_state_api.h"

#include "game/core/game_api.h"
#include "game/foundation/game_time.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane::ThreadStateApi {
namespace {

using enum WaitFlag;

bool Has(const ScriptRuntime& runtime, int thread, WaitFlag flag) {
    return runtime.GetThreadFlag(thread, static_cast<int>(flag));
}

void Set(int thread, std::initializer_list<WaitFlag> flags, bool on) {
    for (const WaitFlag flag : flags) SetWaitFlag(thread, flag, on);
}

void SetFloat(int thread, float value) {
    if (auto* runtime = GameApi::GetRuntime()) runtime->SetThreadFloat(thread, value);
}

/// What the thread waits for is one thing; each thread has its own.
void EndInputWait(ScriptRuntime& runtime, int thread) {
    Set(thread, {InputWait, InputWaitMarked}, false);
    // With InputTimeout the timer belongs to the input wait and ends with it; another timer runs
    // on.
    if (Has(runtime, thread, InputTimeout)) Set(thread, {TimerWait, UnscaledTimer, InputTimeout}, false);
}

/// Whether the thread misses this frame's run.
bool MustWait(ScriptRuntime& runtime, int thread, float deltaTime) {
    const auto has = [&](WaitFlag flag) { return Has(runtime, thread, flag); };
    bool waits = false;

    Set(thread, {OneFrame}, false);
    if (has(TimerWait)) {
        const float left =
            runtime.GetThreadFloat(thread) - (has(UnscaledTimer) ? GameTime::DeltaTime() : deltaTime);
        runtime.SetThreadFloat(thread, left);
        // Exactly 0 still waits: from 0.5 in frames of 0.25 the thread rests at 0.25 and 0 and
        // runs at -0.25.
        waits = left >= 0;
        if (!waits) {
            Set(thread, {TimerWait, UnscaledTimer}, false);
            // Lowered before InputWait is read below, so a timeout lets the thread run in this
            // very frame.
            if (has(InputTimeout)) Set(thread, {InputTimeout, InputWait}, false);
        }
    }
    // After SetVoiceWait both the timer and the voice must be over.
    waits |= has(VoiceWait) && Story::sound && Story::sound->IsVoicePlaying(runtime.GetThreadInt(thread));

    const auto waitWhile = [&](WaitFlag flag, bool busy) {
        if (!has(flag)) return;
        if (busy)
            waits = true;
        else
            SetWaitFlag(thread, flag, false);
    };
    waitWhile(TransitionWait, Story::effects && Story::effects->IsTransitionActive());
    waitWhile(PageWait, UiPageManager::IsBusy());
    // Hold and DisplayWait aren't ended here; they last until a caller lowers them.
    return waits || has(InputWait) || has(Hold) || has(DisplayWait);
}

}  // namespace

void SetWaitFlag(int thread, WaitFlag flag, bool on) {
    auto* runtime = GameApi::GetRuntime();
    if (!runtime) return;
    if (on)
        runtime->SetThreadFlag(thread, static_cast<int>(flag));
    else
        runtime->ClearThreadFlag(thread, static_cast<int>(flag));
}

bool GetWaitFlag(int thread, WaitFlag flag) {
    const auto* runtime = GameApi::GetRuntime();
    return runtime && Has(*runtime, thread, flag);
}

void SetWaiting(int thread, bool on) {
    auto* runtime = GameApi::GetRuntime();
    if (!runtime) return;
    if (on) {
        Set(thread, {InputWaitMarked}, false);
        Set(thread, {InputWait}, true);
    } else if (thread < 0) {
        // Below 0 ends the input wait of all threads, but only when switching off.
        for (int i = 0; i < runtime->ThreadCount(); ++i) EndInputWait(*runtime, i);
    } else {
        EndInputWait(*runtime, thread);
    }
}

void SetWaitingMarked(int thread, bool on) {
    // Goes first, because switching on lowers InputWaitMarked, which the next line raises.
    SetWaiting(thread, on);
    Set(thread, {InputWaitMarked}, on);
}

void SetTimedInputWait(int thread, bool on, float seconds) {
    if (on) {
        SetFloat(thread, seconds);
        Set(thread, {UnscaledTimer, TimerWait, InputWait, InputTimeout}, true);
    } else {
        Set(thread, {UnscaledTimer, TimerWait, InputWait, InputTimeout}, false);
    }
}

void SetVoiceWait(int thread, std::int32_t voiceId, float seconds, bool on) {
    Set(thread, {VoiceWait, TimerWait}, on);
    if (!on) return;
    if (auto* runtime = GameApi::GetRuntime()) runtime->SetThreadInt(thread, voiceId);
    SetFloat(thread, seconds);
}

void SetTimerWait(int thread, bool on, float seconds, bool unscaled) {
    Set(thread, {TimerWait}, on);
    if (!on) return;
    // Set either way, so that a mark left by an earlier timer doesn't count.
    Set(thread, {UnscaledTimer}, unscaled);
    SetFloat(thread, seconds);
}

void SetHold(int thread, bool on) { Set(thread, {Hold}, on); }
void SetDisplayWait(int thread, bool on) { Set(thread, {DisplayWait}, on); }

bool UpdateWaits(float deltaTime) {
    auto* runtime = GameApi::GetRuntime();
    if (!runtime) return false;
    bool anyWaits = false;
    for (int i = 0; i < runtime->ThreadCount(); ++i) {
        // The loop never ends early: every thread's timer must count down in this frame.
        if (!MustWait(*runtime, i, deltaTime)) continue;
        runtime->SkipThreadFrame(i);
        anyWaits = true;
    }
    return anyWaits;
}

}  // namespace mirelane::ThreadStateApi
