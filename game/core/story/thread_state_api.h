#pragma once

#include <cstdint>

/// Lets script threads wait. A thread below 0 means all threads, or any of them when asked. Without a story
/// nothing happens.
namespace mirelane::ThreadStateApi {

/// Why a thread waits; the flags that are not listed are free for what scripts call. Snapshots keep them by
/// number.
enum class WaitFlag {
    InputWait,        // for the player to go on
    InputTimeout,     // or for the timer
    InputWaitMarked,  // only noted
    VoiceWait,        // while the voice with the thread's number plays
    TimerWait,
    Hold,
    DisplayWait,     // until the line's text is complete
    TransitionWait,  // until the picture has changed
    PageWait,        // until the interface has settled
    UnscaledTimer,   // skipping doesn't shorten the wait
    OneFrame,        // only noted
};

void SetWaiting(int thread, bool on);
void SetWaitingMarked(int thread, bool on);
void SetTimedInputWait(int thread, bool on, float seconds);
/// Until the voice has ended and the time is over.
void SetVoiceWait(int thread, std::int32_t voiceId, float seconds, bool on);
void SetTimerWait(int thread, bool on, float seconds, bool unscaled);
void SetHold(int thread, bool on);
void SetDisplayWait(int thread, bool on);

void SetWaitFlag(int thread, WaitFlag flag, bool on);
bool GetWaitFlag(int thread, WaitFlag flag);

/// Once a frame, before the threads run: those that wait miss their run. True when one does.
bool UpdateWaits(float deltaTime);

}  // namespace mirelane::ThreadStateApi
