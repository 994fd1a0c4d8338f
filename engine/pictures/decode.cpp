#include "engine/pictures/decode.h"

#include <png.h>
#include <turbojpeg.h>

#include <memory>

namespace engine {
namespace {

// A packed byte of a PNG gives at most 1032 plain ones, one of a JPEG rarely more than a hundred pixels: a
// size far beyond that is a lie that must not cost memory.
constexpr std::uint64_t mostPixelsPerByte = 8 * 1032;

std::optional<Picture> Blank(std::uint64_t width, std::uint64_t height, std::size_t fileSize,
                             std::uint64_t largestSide) {
    if (width == 0 || height == 0 || width > largestSide || height > largestSide ||
        width * height > fileSize * mostPixelsPerByte)
        return std::nullopt;
    return Picture{static_cast<int>(width), static_cast<int>(height), std::vector<Color32>(width * height)};
}

std::optional<Picture> DecodePng(std::span<const std::uint8_t> file, int largestSide) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, void (*)(png_image*)> held(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return std::nullopt;
    image.format = PNG_FORMAT_RGBA;
    auto picture = Blank(image.width, image.height, file.size(), largestSide);
    // A row length below 0 begins with the bottom row.
    const auto rowLength = -static_cast<png_int_32>(image.width * sizeof(Color32));
    if (!picture || !png_image_finish_read(&image, nullptr, picture->pixels.data(), rowLength, nullptr))
        return std::nullopt;
    return picture;
}

std::optional<Picture> DecodeJpeg(std::span<const std::uint8_t> file, int largestSide) {
    const std::unique_ptr<void, int (*)(void*)> decoder(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    if (tjDecompressHeader3(decoder.get(), file.data(), file.size(), &width, &height, &sampling, &space) != 0)
        return std::nullopt;
    auto picture = Blank(width, height, file.size(), largestSide);
    if (!picture || tjDecompress2(decoder.get(), file.data(), file.size(),
                                  reinterpret_cast<unsigned char*>(picture->pixels.data()), width, 0, height,
                                  TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS) != 0)
        return std::nullopt;
    return picture;
}

}  // namespace

std::optional<Picture> DecodePicture(std::span<const std::uint8_t> file, int largestSide) {
    if (file.size() >= 8 && png_sig_cmp(file.data(), 0, 8) == 0) return DecodePng(file, largestSide);
    if (file.size() >= 2 && file[0] == 0xFF && file[1] == 0xD8) return DecodeJpeg(file, largestSide);
    return std::nullopt;
}

}  // namespace engine
