/*
 * Plays the part of the Unity player: it loads the plug-in with a registry that offers one
 * interface, a memory manager, and keeps account of each block and allocator taken from it. The
 * account is static because the interface consists of plain functions. Building a Host loads the
 * plug-in; its end unloads it and expects everything to have been given back.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <cstdlib>
#include <set>
#include <string>
#include <vector>

#include "vemo_exports.h"
#include "vemo_host.h"

/// A player that counts what the plug-in takes from it, and can run out of memory.
struct Host {
    struct Request {
        std::size_t size, alignment;
    };
    static inline std::vector<std::string> allocators;  // area and object name of each one ever made
    static inline int openAllocators = 0;
    static inline std::vector<Request> requests;
    static inline std::set<void*> held;
    static inline std::size_t blocksToGive = SIZE_MAX;

    static inline const vemo_HostMemory memory{
        .createAllocator =
            [](const char* area, const char* object) {
                ++openAllocators;
                allocators.push_back(std::string(area) + "/" + object);
                // Only a mark that isn't null; the functions below never look at it.
                return reinterpret_cast<vemo_HostAllocator*>(&openAllocators);
            },
        .destroyAllocator = [](vemo_HostAllocator*) { --openAllocators; },
        .allocate = [](vemo_HostAllocator*, std::size_t size, std::size_t alignment, const char*,
                       std::int32_t) -> void* {
            // With blocksToGive at 2, a third block held at once is refused.
            if (held.size() >= blocksToGive) return nullptr;
            requests.push_back({size, alignment});
            // aligned_alloc wants a multiple of the alignment, so 100 bytes at 16 become 112.
            return *held.insert(std::aligned_alloc(alignment, (size + alignment - 1) / alignment * alignment))
                        .first;
        },
        .deallocate =
            [](vemo_HostAllocator*, void* block, const char*, std::int32_t) {
                EXPECT_EQ(held.erase(block), 1u) << "a block that was not held";
                std::free(block);
            },
    };
    static inline const vemo_HostRegistry registry{[](std::uint64_t first,
                                                      std::uint64_t second) -> const void* {
        // Both halves of the id must match; for any other interface the answer is null.
        const bool known = first == vemo_HostMemory::idFirstHalf && second == vemo_HostMemory::idSecondHalf;
        return known ? &memory : nullptr;
    }};

    Host() {
        allocators.clear();
        requests.clear();
        blocksToGive = SIZE_MAX;
        UnityPluginLoad(&registry);
    }
    ~Host() {
        // The system goes before the plug-in is unloaded, and the counts are checked only after
        // both.
        vemo_SystemDestroy();
        UnityPluginUnload();
        EXPECT_TRUE(held.empty());
        EXPECT_EQ(openAllocators, 0);
    }
};

/// For tests that need the plug-in's system.
struct WithSystem : testing::Test {
    // As a member it is built before SetUp runs, so the plug-in is loaded when the system is
    // created.
    Host host;
    void SetUp() override { ASSERT_TRUE(vemo_SystemCreate()); }
};
