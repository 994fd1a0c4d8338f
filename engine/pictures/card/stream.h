#pragma once

#include <cstddef>
#include <span>

namespace engine {

/// A buffer on the graphics card that is written from front to back and then begun anew, so that nobody waits
/// until the card has read it.
class Stream {
public:
    explicit Stream(unsigned kind);
    Stream(const Stream&) = delete;
    ~Stream();

    /// Where the data begins, in bytes.
    std::size_t Append(std::span<const std::byte> data);

private:
    const unsigned kind;
    unsigned buffer = 0;
    std::size_t size = 0, end = 0;
};

}  // namespace engine
