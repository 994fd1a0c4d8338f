#pragma once

#include <string>
#include <vector>

#include "game/foundation/singleton.h"

namespace mirelane {

/// A load or a write that is under way.
struct ILoadingTask {
    virtual ~ILoadingTask() = default;
    /// False for a bundle, which may come from memory.
    virtual bool IsFile() const = 0;
    virtual const std::string& Path() const = 0;
};

/// Knows what is being loaded: some loads wait until nothing is, and the status display shows it.
class LoadingTaskTracker final : public SingletonBehaviour<LoadingTaskTracker> {
public:
    /// A task stands in the list once at most, and must leave it before it goes. Answers how many there are.
    static int Register(const ILoadingTask& task);
    static void Unregister(const ILoadingTask& task);

    static int PendingCount();
    static std::vector<const ILoadingTask*> Tasks();

    void Awake() override { CheckInstance(); }

private:
    std::vector<const ILoadingTask*> tasks;
};

/// Stands in the tracker's list for as long as it lives, whichever way the load ends.
class LoadingScope final : public ILoadingTask {
public:
    explicit LoadingScope(std::string path, bool isFile = true);
    LoadingScope(const LoadingScope&) = delete;
    ~LoadingScope() override { LoadingTaskTracker::Unregister(*this); }

    bool IsFile() const override { return isFile; }
    const std::string& Path() const override { return path; }

private:
    std::string path;
    bool isFile;
};

}  // namespace mirelane
