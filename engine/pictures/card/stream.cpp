/*
 * Hands out consecutive room in one GL buffer. Append doesn't bind it, so the binding from the
 * constructor must still hold.
 */
#include "engine/pictures/card/stream.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include <epoxy/gl.h>

namespace engine {

Stream::Stream(unsigned kind) : kind(kind) {
    glGenBuffers(1, &buffer);
    glBindBuffer(kind, buffer);
}

Stream::~Stream() { glDeleteBuffers(1, &buffer); }

std::size_t Stream::Append(std::span<const std::byte> data) {
    // New storage leaves the old to draws that still read it, so the write below needn't wait. At
    // 1000000 of 1048576 bytes, 100000 more begin again at 0.
    if (end + data.size() > size) {
        size = std::max({size, data.size() * 2, std::size_t{1} << 20});
        end = 0;
        glBufferData(kind, static_cast<GLsizeiptr>(size), nullptr, GL_STREAM_DRAW);
    }
    void* place =
        glMapBufferRange(kind, static_cast<GLintptr>(end), static_cast<GLsizeiptr>(data.size()),
                         GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
    std::memcpy(place, data.data(), data.size());
    glUnmapBuffer(kind);
    return std::exchange(end, end + data.size());
}

}  // namespace engine
