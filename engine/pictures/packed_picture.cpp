/*
 * Unpacks a picture file on a worker or, failing that, in the thread that takes it. The mutex
 * makes `Take` wait for a worker in the middle of it, and `isTaken` stops one that comes late.
 */
#include "engine/pictures/packed_picture.h"

#include <atomic>
#include <utility>

#include "engine/pictures/decode.h"
#include "engine/pictures/display.h"
#include "engine/tasks/workers.h"

namespace engine {

static std::atomic<int> picturesUnderWay = 0;

std::shared_ptr<PackedPicture> PackedPicture::Of(std::vector<std::uint8_t> file) {
    const std::optional<Region> whole = MeasurePicture(file);
    return whole ? std::make_shared<PackedPicture>(std::move(file), *whole) : nullptr;
}

void PackedPicture::UnpackAhead() {
    if (!Display::IsOpen() || Workers::AreInStep()) return;
    ++picturesUnderWay;
    // The weak pointer lets a picture be dropped while its job still waits; the count goes down
    // either way.
    Workers::Add([wanted = weak_from_this()] {
        if (const auto packed = wanted.lock()) {
            const std::lock_guard lock(packed->mutex);
            if (!packed->isTaken) packed->ahead = DecodePicture(packed->file);
        }
        --picturesUnderWay;
    });
}

bool PackedPicture::IsAnyUnderWay() { return picturesUnderWay > 0; }

std::optional<Picture> PackedPicture::Take() {
    const std::lock_guard lock(mutex);
    isTaken = true;
    // The pixels are moved out, so a second call decodes the file again.
    return ahead ? std::exchange(ahead, std::nullopt) : DecodePicture(file);
}

}  // namespace engine
