/*
 * Holds a texture's pixels, given whole or unpacked from a file at first need, and notes which
 * rows have changed. While `packed` is set the pixels can be dropped, since `GetPicture` unpacks
 * them again. Changing rows or replacing the picture gives up `packed`, because the file no longer
 * holds what the texture shows.
 */
#include "engine/pictures/texture.h"

#include <malloc.h>

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/frame.h"
#include "engine/pictures/card/card_picture.h"
#include "engine/pictures/packed_picture.h"
#include "engine/tasks/workers.h"

namespace engine {
namespace {

void TestSize(const Picture& picture) {
    if (picture.width <= 0 || picture.height <= 0)
        throw ArgumentError("a texture of " + std::to_string(picture.width) + " x " +
                            std::to_string(picture.height) + " pixels");
}

/// Left to itself the allocator keeps the memory of the largest room for good.
void NoteFreed(std::size_t bytes) {
    constexpr int worthIt = 16 << 20;
    // Or it raises both with each large picture.
    [[maybe_unused]] static const bool areSet =
        mallopt(M_MMAP_THRESHOLD, worthIt) && mallopt(M_TRIM_THRESHOLD, worthIt);
    static std::size_t freed = 0;
    // Small textures add up until 16 MiB are reached; one of 2048 x 2048 pixels at 4 bytes each
    // gets there alone.
    freed += bytes;
    if (freed < worthIt || IsGameEnding()) return;
    freed = 0;
    Workers::Add([] { malloc_trim(0); });
}

}  // namespace

// The other constructor tests the size first, before `Filled` would allocate for it.
Texture::Texture(int width, int height) : Texture(width, height, WithoutPixels()) {
    Replace(Picture::Filled(width, height, {0, 0, 0, 0}));
}

Texture::Texture(Picture newPicture) { Replace(std::move(newPicture)); }

Texture::Texture(std::shared_ptr<PackedPicture> file)
    : picture{file->whole.width, file->whole.height, {}}, packed(std::move(file)) {
    packed->UnpackAhead();
}

Texture::Texture(int width, int height, WithoutPixels) : picture{width, height, {}} { TestSize(picture); }

Texture::~Texture() {
    // Must be asked before both are released below. An empty vector is assigned because `clear`
    // would keep the memory.
    const bool wasUnpacked = onCard || !picture.pixels.empty();
    onCard.reset();
    picture.pixels = std::vector<Color32>();
    if (wasUnpacked) NoteFreed(sizeof(Color32) * Width() * Height());
}

const Picture& Texture::GetPicture() const {
    if (packed && picture.pixels.empty()) {
        std::optional<Picture> unpacked = packed->Take();
        if (!unpacked) Log::Error("the picture is damaged", this);
        // A damaged file leaves clear pixels of the measured size, so the next call does not
        // decode it again.
        picture = unpacked ? std::move(*unpacked) : Picture::Filled(Width(), Height(), {0, 0, 0, 0});
    }
    return picture;
}

void Texture::DropUnpackedPixels() {
    if (packed) picture.pixels = std::vector<Color32>();
}

std::span<Color32> Texture::ChangeRows(int first, int count) {
    if (Pixels().empty()) return {};
    if (first < 0 || count < 0 || first + count > Height()) ThrowIndex(first + count, picture.height);
    // Only once the pixels are in memory, as they could not be unpacked afterwards.
    packed.reset();
    changes = true;
    // Equal ends mean that no rows are noted yet, so the range starts afresh. Rows 10 to 14 and
    // then row 2 give 2 to 14, which takes in the unchanged rows between.
    if (changedFrom == changedTo) changedFrom = first, changedTo = first + count;
    changedFrom = std::min(changedFrom, first);
    changedTo = std::max(changedTo, first + count);
    const std::size_t width = picture.width;
    return std::span(picture.pixels).subspan(first * width, count * width);
}

void Texture::Replace(Picture newPicture) {
    TestSize(newPicture);
    if (newPicture.pixels.size() != static_cast<std::size_t>(newPicture.width) * newPicture.height)
        throw ArgumentError("a picture with another number of pixels than its size says");
    // Both tests come before this, so a picture that is turned away leaves the texture as it was.
    picture = std::move(newPicture);
    packed.reset();
    changes = false;
    onCard.reset();
}

}  // namespace engine
