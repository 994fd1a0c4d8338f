/*
 * Loads a native plug-in, hands it a registry through which it can ask for the memory interface,
 * and calls its unload function at the end.
 */
#include "engine/app/plugin.h"

#include <cstdlib>

#include "engine/base/numbers.h"
#include "plugin.native/vemo.Shared.lib/inc/head/vemo_host.h"

struct vemo_HostAllocator {};

namespace engine {
namespace {

// The sanitizers count the blocks, so the allocator need not.
vemo_HostAllocator everyone;

// aligned_alloc wants a size that is a multiple of the alignment, so 100 bytes aligned to 16
// become 112.
constexpr vemo_HostMemory memory{
    .createAllocator = [](const char*, const char*) { return &everyone; },
    .destroyAllocator = [](vemo_HostAllocator*) {},
    .allocate = [](vemo_HostAllocator*, std::size_t size, std::size_t alignment, const char*,
                   std::int32_t) { return std::aligned_alloc(alignment, RoundUp(size, alignment)); },
    .deallocate = [](vemo_HostAllocator*, void* block, const char*, std::int32_t) { std::free(block); },
};

constexpr vemo_HostRegistry registry{[](std::uint64_t firstHalf, std::uint64_t secondHalf) -> const void* {
    // Both halves of the id must match; any other interface is answered with null.
    const bool known =
        firstHalf == vemo_HostMemory::idFirstHalf && secondHalf == vemo_HostMemory::idSecondHalf;
    return known ? &memory : nullptr;
}};

}  // namespace

Plugin::Plugin(const char* library) : unload(library, "UnityPluginUnload") {
    Import<void(const vemo_HostRegistry*)>(library, "UnityPluginLoad")(&registry);
}

Plugin::~Plugin() { unload(); }

}  // namespace engine
