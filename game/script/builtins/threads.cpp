/*
 * Lets scripts wait and control threads without blocking: a wait is noted in ThreadStateApi under
 * the calling thread's number, and the built-in then ends the frame. Waiting for a name entry
 * notes nothing and asks again instead.
 */
#include "game/script/builtins/threads.h"

#include "game/core/game_api.h"
#include "game/core/story/name_registry.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/foundation/game_time.h"

namespace mirelane {

Flow WaitTime::Execute(ScriptArgs& args, float seconds, bool unscaled) {
    ThreadStateApi::SetTimerWait(args.ThreadId(), true, seconds, unscaled);
    return Flow::EndFrame;
}

Flow WaitVoiceAndTime::Execute(ScriptArgs& args, int voice, float seconds) {
    ThreadStateApi::SetVoiceWait(args.ThreadId(), voice, seconds, true);
    GameApi::EnterClickWait(true);
    return Flow::EndFrame;
}

Flow WaitThreadCondition::Execute(ScriptArgs& args, int condition) {
    using enum ThreadStateApi::WaitFlag;
    // The place in this array is the number that scripts give, so the order must stay.
    constexpr std::array conditions{TransitionWait, PageWait, OneFrame, Hold, DisplayWait};
    // Any other number, such as 5, sets no flag: the thread just ends its frame.
    if (condition >= 0 && condition < std::ssize(conditions))
        ThreadStateApi::SetWaitFlag(args.ThreadId(), At(conditions, condition), true);
    return Flow::EndFrame;
}

// Retry rewinds the thread to this call.
Flow WaitNameEntry::Execute(int kind) { return NameRegistry::IsBusy(kind) ? Flow::Retry : Flow::EndFrame; }

void StopScriptThread::Execute(int thread) { SystemApi::StopThread(thread); }
void ResumeScriptThread::Execute(int thread) {
    if (auto* runtime = GameApi::GetRuntime()) runtime->ResumeThread(thread);
}
void PauseScriptThread::Execute(int thread) {
    if (auto* runtime = GameApi::GetRuntime()) runtime->PauseThread(thread);
}

float GetFrameTime::Execute() { return SystemApi::GetScaledDeltaTime(); }

}  // namespace mirelane
