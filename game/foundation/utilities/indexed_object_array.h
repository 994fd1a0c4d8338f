#pragma once

#include <cstddef>
#include <iterator>
#include <type_traits>

namespace mirelane::IndexedObjectArray {

/// `list[index]`, or nothing for an index that the list doesn't have.
template <class List>
auto GetAt(const List& list, std::ptrdiff_t index) {
    using Item = std::remove_cvref_t<decltype(list[0])>;
    return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)] : Item{};
}

}  // namespace mirelane::IndexedObjectArray
