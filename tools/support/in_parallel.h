#pragma once

#include <cstddef>
#include <functional>
#include <iterator>
#include <type_traits>
#include <vector>

/// Does `work` for each number below `count`, on as many cores as are idle, and waits for it. The work may
/// call this again. Of several errors the one of the lowest number is raised, so each run tells of the same.
void CountInParallel(std::size_t count, const std::function<void(std::size_t)>& work);

/// The same for each item of a list. What the work gives comes in the order of the items.
template <class Items, class Work>
auto InParallel(const Items& items, const Work& work) {
    using Result = decltype(work(items[0]));
    if constexpr (std::is_void_v<Result>) {
        CountInParallel(std::size(items), [&](std::size_t i) { work(items[i]); });
    } else {
        std::vector<Result> results(std::size(items));
        CountInParallel(std::size(items), [&](std::size_t i) { results[i] = work(items[i]); });
        return results;
    }
}
