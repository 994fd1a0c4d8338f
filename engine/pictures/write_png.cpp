/*
 * Writes a picture to a PNG file with libpng, 8 bits for each channel.
 */
#include "engine/pictures/write_png.h"

#include <png.h>

#include "engine/base/errors.h"

namespace engine {

void WritePng(const std::string& path, const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    // A picture's first row is its bottom one; the minus tells libpng that rows run upwards. A
    // width of 100 gives -400 bytes.
    const int fromTheBottom = -4 * picture.width;
    if (!png_image_write_to_file(&image, path.c_str(), 0, picture.pixels.data(), fromTheBottom, nullptr))
        throw Error("the picture " + path + " can't be written: " + image.message);
}

}  // namespace engine
