#include "engine/pictures/encode.h"

#include <png.h>

#include <cstdio>
#include <memory>

#include <jpeglib.h>

#include "engine/base/errors.h"

namespace engine {
namespace {

// Row by row from the top, as both formats want them.
std::vector<std::uint8_t> TopDownRgb(const Picture& picture) {
    std::vector<std::uint8_t> bytes;
    bytes.reserve(picture.pixels.size() * 3);
    for (int y = picture.height; y-- > 0;)
        for (int x = 0; x < picture.width; ++x) {
            const Color32 c = picture.At(x, y);
            bytes.insert(bytes.end(), {c.r, c.g, c.b});
        }
    return bytes;
}

[[noreturn]] void FailJpeg(j_common_ptr coder) {
    char text[JMSG_LENGTH_MAX];
    coder->err->format_message(coder, text);
    throw Error(std::string("a picture can't become a JPEG: ") + text);
}

}  // namespace

std::vector<std::uint8_t> EncodePng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGB;
    const std::vector<std::uint8_t> rgb = TopDownRgb(picture);
    std::vector<std::uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(image));
    png_alloc_size_t size = file.size();
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, rgb.data(), 0, nullptr))
        throw Error(std::string("a picture can't become a PNG: ") + image.message);
    file.resize(size);
    return file;
}

std::vector<std::uint8_t> EncodeJpeg(const Picture& picture, int quality) {
    jpeg_compress_struct coder{};
    jpeg_error_mgr errors;
    coder.err = jpeg_std_error(&errors);
    errors.error_exit = FailJpeg;
    jpeg_create_compress(&coder);
    unsigned char* file = nullptr;
    unsigned long size = 0;
    const auto release = [&](void*) {
        jpeg_destroy_compress(&coder);
        std::free(file);
    };
    const std::unique_ptr<jpeg_compress_struct, decltype(release)> held(&coder, release);

    jpeg_mem_dest(&coder, &file, &size);
    coder.image_width = static_cast<JDIMENSION>(picture.width);
    coder.image_height = static_cast<JDIMENSION>(picture.height);
    coder.input_components = 3;
    coder.in_color_space = JCS_RGB;
    jpeg_set_defaults(&coder);
    jpeg_set_quality(&coder, quality, TRUE);
    jpeg_start_compress(&coder, TRUE);
    std::vector<std::uint8_t> rgb = TopDownRgb(picture);
    while (coder.next_scanline < coder.image_height) {
        JSAMPROW row = &rgb[static_cast<std::size_t>(coder.next_scanline) * picture.width * 3];
        jpeg_write_scanlines(&coder, &row, 1);
    }
    jpeg_finish_compress(&coder);
    return {file, file + size};
}

}  // namespace engine
