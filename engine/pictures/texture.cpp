#include "engine/pictures/texture.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/pictures/card/card_picture.h"

namespace engine {
namespace {

void TestSize(const Picture& picture) {
    if (picture.width <= 0 || picture.height <= 0)
        throw ArgumentError("a texture of " + std::to_string(picture.width) + " x " +
                            std::to_string(picture.height) + " pixels");
}

}  // namespace

Texture::Texture(int width, int height) : Texture(width, height, WithoutPixels()) {
    Replace(Picture::Filled(width, height, {0, 0, 0, 0}));
}

Texture::Texture(Picture newPicture) { Replace(std::move(newPicture)); }

Texture::Texture(int width, int height, WithoutPixels) : picture{width, height, {}} { TestSize(picture); }

Texture::~Texture() = default;

std::span<Color32> Texture::ChangeRows(int first, int count) {
    if (picture.pixels.empty()) return {};
    if (first < 0 || count < 0 || first + count > Height()) ThrowIndex(first + count, picture.height);
    changes = true;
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
    picture = std::move(newPicture);
    changes = false;
    onCard.reset();
}

}  // namespace engine
