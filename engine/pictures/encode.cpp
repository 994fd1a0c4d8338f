/*
 * Packs a picture, whose rows run from the bottom up, into a PNG or JPEG in memory; a failure of
 * either library becomes an Error.
 */
#include "engine/pictures/encode.h"

#include <png.h>
#include <turbojpeg.h>

#include <memory>

#include "engine/base/errors.h"

namespace engine {

std::vector<std::uint8_t> EncodePng(const Picture& picture) {
    std::vector<std::uint8_t> rgb;
    rgb.reserve(picture.pixels.size() * 3);
    for (const Color32 c : picture.pixels) rgb.insert(rgb.end(), {c.r, c.g, c.b});

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGB;
    // Room for the largest file this picture can become, so the writer doesn't run out of it; the
    // real length comes back in size.
    std::vector<std::uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(image));
    png_alloc_size_t size = file.size();
    // A row length below 0 begins with the last row in memory, which is the top one.
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, rgb.data(), -picture.width * 3, nullptr))
        throw Error(std::string("a picture can't become a PNG: ") + image.message);
    file.resize(size);
    return file;
}

std::vector<std::uint8_t> EncodeJpeg(const Picture& picture, int quality) {
    const std::unique_ptr<void, int (*)(void*)> encoder(tjInitCompress(), tjDestroy);
    unsigned char* file = nullptr;
    unsigned long size = 0;
    // TurboJPEG takes qualities from 1 on, so 0 becomes 1. As file is null, it allocates the
    // memory itself.
    const int result = tjCompress2(
        encoder.get(), reinterpret_cast<const unsigned char*>(picture.pixels.data()), picture.width, 0,
        picture.height, TJPF_RGBA, &file, &size, TJSAMP_420, Clamp(quality, 1, 100), TJFLAG_BOTTOMUP);
    // Takes over the memory before the result is tested, so that it is freed when the error is
    // thrown too.
    const std::unique_ptr<unsigned char, void (*)(unsigned char*)> held(file, tjFree);
    if (result != 0)
        throw Error(std::string("a picture can't become a JPEG: ") + tjGetErrorStr2(encoder.get()));
    return {file, file + size};
}

}  // namespace engine
