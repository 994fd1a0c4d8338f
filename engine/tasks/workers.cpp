/*
 * Runs work on two threads or, in step, inside Step and Join at a set frame. Add puts it into a
 * queue guarded by the mutex, which Run empties, or into the list of due work, which WorkUpTo
 * empties from the front. KeepInStep joins before it changes the mode, so no work is left behind
 * in the place that is no longer served.
 */
#include "engine/tasks/workers.h"

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <limits>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/clock.h"

namespace engine {
namespace {

std::mutex mutex;
std::condition_variable wakeUp;
std::deque<std::function<void()>> queue;
std::vector<std::jthread> threads;
bool ending = false;

// Only the main thread knows of these.
struct DueWork {
    std::int64_t frame;
    std::function<void()> work;
};
std::optional<int> inStep;
std::deque<DueWork> dueWork;

void WorkUpTo(std::int64_t frame) {
    while (!dueWork.empty() && dueWork.front().frame <= frame) {
        // Taken off the list before it runs, because work may itself add more.
        const auto work = std::move(dueWork.front().work);
        dueWork.pop_front();
        work();
    }
}

void Run() {
    std::unique_lock lock(mutex);
    while (true) {
        wakeUp.wait(lock, [] { return ending || !queue.empty(); });
        // Ending alone sends no thread home: what is still queued is done first.
        if (queue.empty()) return;
        const auto work = std::move(queue.front());
        queue.pop_front();
        lock.unlock();
        work();
        lock.lock();
    }
}

/// A program that never ends its game would wait for the threads for ever.
const struct JoinAtExit {
    ~JoinAtExit() { Workers::Join(); }
} joinAtExit;

}  // namespace

void Workers::Add(std::function<void()> work) {
    // With 2 late frames, work added in frame 10 is due in frame 13.
    if (inStep) return dueWork.push_back({Clock::Frame() + 1 + *inStep, std::move(work)});
    {
        const std::lock_guard lock(mutex);
        queue.push_back(std::move(work));
        while (threads.size() < 2) threads.emplace_back(Run);
    }
    wakeUp.notify_one();
}

void Workers::Join() {
    WorkUpTo(std::numeric_limits<std::int64_t>::max());
    std::vector<std::jthread> ended;
    {
        const std::lock_guard lock(mutex);
        ending = true;
        ended.swap(threads);
    }
    wakeUp.notify_all();
    // Joins the threads, outside the lock, since they need the mutex to finish.
    ended.clear();
    ending = false;
}

void Workers::KeepInStep(std::optional<int> lateFrames) {
    Join();
    inStep = lateFrames;
}

bool Workers::AreInStep() { return inStep.has_value(); }

void Workers::Step() { WorkUpTo(Clock::Frame()); }

bool Workers::IsThrough(const std::function<bool()>& isDone) {
    while (inStep && !isDone()) std::this_thread::yield();
    return isDone();
}

}  // namespace engine
