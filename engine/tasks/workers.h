#pragma once

#include <functional>
#include <optional>

/// Two threads for work that must not hold up the frame.
namespace engine::Workers {

void Add(std::function<void()> work);
/// Waits until all that was added is done, and ends the threads; they start again with the next work.
void Join();

/// For runs that repeat: work is done between two frames, so many frames late, however quick the machine is.
/// Without a number the threads do it again.
void KeepInStep(std::optional<int> lateFrames);
bool AreInStep();
/// The loop's step at the beginning of a frame.
void Step();
/// Asks whether somebody else's thread is through with its work. In step, that is waited for.
bool IsThrough(const std::function<bool()>& isDone);

}  // namespace engine::Workers
