/*
 * Draws memory from an allocator that the host creates, which lives as long as this object, and
 * notes the size and alignment of each block until it is given back.
 */
#include "vemo_allocator.h"

namespace vemo {

vemo_Allocator::vemo_Allocator(const vemo_HostMemory& hostMemory)
    : vemo_Singleton(this), memory(hostMemory), allocator(memory.createAllocator("vemo_Allocate", "main")) {}

vemo_Allocator::~vemo_Allocator() { memory.destroyAllocator(allocator); }

void* vemo_Allocator::Allocate(std::size_t size, std::size_t alignment, const char* label, int line) {
    void* block = memory.allocate(allocator, size, alignment, label, line);
    // A failed allocation gives null and leaves no note.
    if (block) blocks.insert_or_assign(block, Block{size, alignment});
    return block;
}

void vemo_Allocator::Deallocate(void* block, const char* label, int line) {
    blocks.erase(block);
    memory.deallocate(allocator, block, label, line);
}

}  // namespace vemo
