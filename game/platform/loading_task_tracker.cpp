/*
 * Keeps a list of the loads and writes under way, as pointers that it doesn't own. A LoadingScope
 * enters itself when it is built and leaves when it is destroyed. Without a tracker the count
 * falls back to 0.
 */
#include "game/platform/loading_task_tracker.h"

#include <algorithm>
#include <utility>

namespace mirelane {

static const Registered<LoadingTaskTracker> registeredLoadingTaskTracker;

int LoadingTaskTracker::Register(const ILoadingTask& task) {
    With<LoadingTaskTracker>([&](LoadingTaskTracker& tracker) {
        // Compares addresses, not paths: two scopes for the same file count as two.
        if (std::ranges::count(tracker.tasks, &task) == 0) tracker.tasks.push_back(&task);
    });
    return PendingCount();
}

void LoadingTaskTracker::Unregister(const ILoadingTask& task) {
    if (HasInstance()) std::erase(Instance()->tasks, &task);
}

int LoadingTaskTracker::PendingCount() {
    return With<LoadingTaskTracker>(0, [](auto& tracker) { return static_cast<int>(tracker.tasks.size()); });
}

std::vector<const ILoadingTask*> LoadingTaskTracker::Tasks() {
    return With<LoadingTaskTracker>(std::vector<const ILoadingTask*>(), &LoadingTaskTracker::tasks);
}

LoadingScope::LoadingScope(std::string path, bool isFile) : path(std::move(path)), isFile(isFile) {
    // Comes after both members are set, as the tracker's readers may ask for them from now on.
    LoadingTaskTracker::Register(*this);
}

}  // namespace mirelane
