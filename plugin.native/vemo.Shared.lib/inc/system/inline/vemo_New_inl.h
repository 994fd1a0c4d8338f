#pragma once

#include <memory>
#include <new>
#include <utility>

#include "vemo_allocator.h"

namespace vemo {

/// Base of the classes whose objects live in the player's memory. `new (std::nothrow) T` gives null, and
/// constructs nothing, while there is no such memory.
class vemo_New {
public:
    static void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
        auto* allocator = vemo_Allocator::instance;
        return allocator ? allocator->Allocate(size, 64, label, 39) : nullptr;
    }
    static void operator delete(void* block) noexcept { Return(block, 56); }
    /// Called when the constructor throws.
    static void operator delete(void* block, const std::nothrow_t&) noexcept { Return(block, 66); }

private:
    static constexpr const char* label = "vemo_New_inl";

    static void Return(void* block, int line) {
        if (auto* allocator = vemo_Allocator::instance) allocator->Deallocate(block, label, line);
    }
};

/// For objects that their owner can't do without: throws `std::bad_alloc` instead of giving null.
template <class T, class... Arguments>
std::unique_ptr<T> vemo_Make(Arguments&&... arguments) {
    std::unique_ptr<T> made(new (std::nothrow) T(std::forward<Arguments>(arguments)...));
    if (!made) throw std::bad_alloc();
    return made;
}

}  // namespace vemo
