#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/pictures/picture.h"

namespace engine {

/// A picture as its file holds it, in a small part of the memory that its pixels take. Unpacking a large one
/// takes longer than a frame, so a worker does it ahead.
class PackedPicture : public std::enable_shared_from_this<PackedPicture> {
public:
    /// Null for what is no whole PNG or JPEG file.
    static std::shared_ptr<PackedPicture> Of(std::vector<std::uint8_t> file);
    PackedPicture(std::vector<std::uint8_t> file, Region whole) : whole(whole), file(std::move(file)) {}

    /// For one that will be drawn soon. Does nothing where nobody looks, or where the workers keep in step.
    void UnpackAhead();
    /// While this holds, a new picture may hold up the frame that draws it.
    static bool IsAnyUnderWay();
    /// What the worker has unpacked, or else it is done now. None when the file is damaged inside.
    std::optional<Picture> Take();

    const Region whole;

private:
    const std::vector<std::uint8_t> file;
    std::mutex mutex;  // guards all below, and is held while the worker unpacks
    bool isTaken = false;
    std::optional<Picture> ahead;
};

}  // namespace engine
