#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>

namespace engine {

/// The errors the game raises. Each ends the message, task or callback that raised it; the frame goes on.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};
/// A handle to a missing or destroyed object was used.
struct NullReference : Error {
    using Error::Error;
};
/// An index or a count outside of what is there.
struct IndexError : Error {
    using Error::Error;
};
/// A key that its table does not hold.
struct KeyError : Error {
    using Error::Error;
};
struct ArgumentError : Error {
    using Error::Error;
};
/// Text or bytes that do not follow their format.
struct FormatError : Error {
    using Error::Error;
};
/// An operation at a time when it makes no sense.
struct StateError : Error {
    using Error::Error;
};

[[noreturn]] void ThrowIndex(std::ptrdiff_t index, std::size_t size);

/// `list[index]`, but a wrong index raises an IndexError.
template <class List>
decltype(auto) At(List&& list, std::ptrdiff_t index) {
    if (index < 0 || static_cast<std::size_t>(index) >= std::size(list)) ThrowIndex(index, std::size(list));
    return list[static_cast<std::size_t>(index)];
}

}  // namespace engine
