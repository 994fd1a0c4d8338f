/*
 * Reads the soak test's settings from environment variables.
 */
#pragma once

#include <cstdio>
#include <cstdlib>
#include <vector>

namespace mirelane::soak {

inline int Setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    // Text that isn't a number gives 0, not the fallback.
    return value ? std::atoi(value) : otherwise;
}

inline bool IsLongRun() { return std::getenv("SOAK_SEEDS"); }

/// Those of SOAK_SEEDS, one or a range.
inline std::vector<int> LongRunSeeds() {
    std::vector<int> seeds;
    int first = 0, last = -1;
    // "7" fills only first, so last follows it; without a number the range stays empty.
    if (IsLongRun() && std::sscanf(std::getenv("SOAK_SEEDS"), "%d-%d", &first, &last) == 1) last = first;
    while (first <= last) seeds.push_back(first++);
    return seeds;
}

}  // namespace mirelane::soak
