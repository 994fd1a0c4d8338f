/*
 * Callers and helper threads draw numbers from one shared counter until it runs out, while a count
 * of idle cores for the whole process limits the helpers, nested calls included.
 */
#include "tools/support/in_parallel.h"

#include <atomic>
#include <exception>
#include <thread>

namespace {

std::atomic<int> idleCores = static_cast<int>(std::thread::hardware_concurrency()) - 1;

bool TakeIdleCore() {
    // A failed exchange reloads `idle`, so the loop ends with a core taken or none left.
    int idle = idleCores;
    while (idle > 0 && !idleCores.compare_exchange_weak(idle, idle - 1)) {
    }
    return idle > 0;
}

}  // namespace

void CountInParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::exception_ptr> errors(count);
    const auto doNext = [&] {
        const std::size_t number = next++;
        if (number >= count) return false;
        try {
            work(number);
        } catch (...) {
            // Each number has its own slot, so no lock is needed, and the remaining work still
            // runs.
            errors[number] = std::current_exception();
        }
        return true;
    };
    const auto help = [&] {
        while (doNext()) {
        }
        ++idleCores;
    };

    std::vector<std::jthread> helpers;
    do {
        while (next + 1 < count && TakeIdleCore()) helpers.emplace_back(help);
    } while (doNext());
    ++idleCores;  // this one's own, for as long as it waits
    // Joins the helpers, so `errors` is complete before it is read.
    helpers.clear();
    --idleCores;

    for (const std::exception_ptr& error : errors)
        if (error) std::rethrow_exception(error);
}
