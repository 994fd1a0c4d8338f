#pragma once

#include <algorithm>
#include <map>
#include <new>
#include <utility>
#include <vector>

#include "vemo_host.h"
#include "vemo_singleton.h"

namespace vemo {

/// Memory from the player for all that lives as long as the system, with a record of every block still held.
/// It has no lock: only the main thread may use it.
class vemo_Allocator : public vemo_Singleton<vemo_Allocator> {
public:
    struct Block {
        std::size_t size, alignment;
    };

    explicit vemo_Allocator(const vemo_HostMemory& memory);
    ~vemo_Allocator();

    /// Null when the player has no memory left. The label and the line are fixed names of the place that
    /// asks, so that the player's memory reports stay comparable from build to build.
    void* Allocate(std::size_t size, std::size_t alignment, const char* label, int line);
    void Deallocate(void* block, const char* label, int line);

    std::map<void*, Block> blocks;

private:
    const vemo_HostMemory& memory;
    vemo_HostAllocator* const allocator;
};

template <class T>
struct vemo_ArrayMemory {
    using value_type = T;

    T* allocate(std::size_t count) {
        auto* allocator = vemo_Allocator::instance;
        void* block = allocator ? allocator->Allocate(count * sizeof(T), 32, "vemo_allocator", 52) : nullptr;
        if (!block) throw std::bad_alloc();
        return static_cast<T*>(block);
    }
    void deallocate(T* block, std::size_t) {
        vemo_Allocator::instance->Deallocate(block, "vemo_allocator", 58);
    }

    bool operator==(const vemo_ArrayMemory&) const = default;
};

/// An array in the player's memory. It grows by half, and `reserve` takes exactly what it is told.
template <class T>
class vemo_traverse : public std::vector<T, vemo_ArrayMemory<T>> {
public:
    void Append(T item) {
        if (this->size() == this->capacity())
            this->reserve(std::max(this->capacity() + this->capacity() / 2, this->size() + 1));
        this->push_back(std::move(item));
    }
};

}  // namespace vemo
