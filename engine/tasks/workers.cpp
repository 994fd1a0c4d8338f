#include "engine/tasks/workers.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::mutex mutex;
std::condition_variable wakeUp;
std::deque<std::function<void()>> queue;
std::vector<std::jthread> threads;
bool ending = false;

void Run() {
    std::unique_lock lock(mutex);
    while (true) {
        wakeUp.wait(lock, [] { return ending || !queue.empty(); });
        if (queue.empty()) return;
        const auto work = std::move(queue.front());
        queue.pop_front();
        lock.unlock();
        work();
        lock.lock();
    }
}

}  // namespace

void Workers::Add(std::function<void()> work) {
    {
        const std::lock_guard lock(mutex);
        queue.push_back(std::move(work));
        while (threads.size() < 2) threads.emplace_back(Run);
    }
    wakeUp.notify_one();
}

void Workers::Join() {
    std::vector<std::jthread> ended;
    {
        const std::lock_guard lock(mutex);
        ending = true;
        ended.swap(threads);
    }
    wakeUp.notify_all();
    ended.clear();
    ending = false;
}

}  // namespace engine
