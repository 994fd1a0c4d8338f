#pragma once

#include <functional>

/// Two threads for work that must not hold up the frame.
namespace engine::Workers {

void Add(std::function<void()> work);
/// Waits until all that was added is done, and ends the threads; they start again with the next work.
void Join();

}  // namespace engine::Workers
