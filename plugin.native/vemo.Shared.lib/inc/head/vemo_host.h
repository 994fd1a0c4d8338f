#pragma once

#include <cstddef>
#include <cstdint>

// What the player offers to the plug-in. Both sides are built apart, so the order of the members is fixed.

/// Finds an interface by the two halves of its id; null when the player has none of that id.
struct vemo_HostRegistry {
    const void* (*find)(std::uint64_t firstHalf, std::uint64_t secondHalf);
};

struct vemo_HostAllocator;

/// The player's memory manager. Label and line tell where a block was asked for.
struct vemo_HostMemory {
    static constexpr std::uint64_t idFirstHalf = 0xBAF9E57C61A811EC, idSecondHalf = 0xC5A7CC7861A811EC;

    vemo_HostAllocator* (*createAllocator)(const char* area, const char* object);
    void (*destroyAllocator)(vemo_HostAllocator* allocator);
    void* (*allocate)(vemo_HostAllocator* allocator, std::size_t size, std::size_t alignment,
                      const char* label, std::int32_t line);
    void (*deallocate)(vemo_HostAllocator* allocator, void* block, const char* label, std::int32_t line);
};
