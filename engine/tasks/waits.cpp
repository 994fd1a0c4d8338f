/*
 * Awaits the tasks in turn; they run meanwhile, so the slowest sets the time.
 */
#include "engine/tasks/waits.h"

namespace engine {

Task<> All(std::vector<Task<>> tasks) {
    for (const Task<>& task : tasks) co_await task;
}

}  // namespace engine
