#include "engine/pictures/decode.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>
#include <string_view>

namespace engine {
namespace {

using File = std::span<const std::uint8_t>;

// A packed byte of a PNG gives at most 1032 plain ones, one of a JPEG rarely more than a hundred pixels: a
// size far beyond that is a lie that must not cost memory.
constexpr std::uint64_t mostPixelsPerByte = 8 * 1032;

// Each reads the head of its file when it is made; the size stays 0 when that fails.

struct PngReader {
    static constexpr std::string_view beginning = "\x89PNG", ending = "IEND";

    explicit PngReader(File file) {
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return;
        width = static_cast<int>(image.width);
        height = static_cast<int>(image.height);
    }
    ~PngReader() { png_image_free(&image); }

    bool Read(Color32* pixels) {
        image.format = PNG_FORMAT_RGBA;
        // A row length below 0 begins with the bottom row.
        const auto rowLength = -static_cast<png_int_32>(image.width * sizeof(Color32));
        return png_image_finish_read(&image, nullptr, pixels, rowLength, nullptr);
    }

    png_image image{};
    int width = 0, height = 0;
};

struct JpegReader {
    static constexpr std::string_view beginning = "\xFF\xD8", ending = "\xFF\xD9";

    explicit JpegReader(File file) : file(file) {
        int sampling = 0, space = 0;
        if (tjDecompressHeader3(decoder.get(), file.data(), file.size(), &width, &height, &sampling, &space))
            width = height = 0;
    }

    bool Read(Color32* pixels) {
        return tjDecompress2(decoder.get(), file.data(), file.size(),
                             reinterpret_cast<unsigned char*>(pixels), width, 0, height, TJPF_RGBA,
                             TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS) == 0;
    }

    File file;
    std::unique_ptr<void, int (*)(void*)> decoder{tjInitDecompress(), tjDestroy};
    int width = 0, height = 0;
};

/// Hands `use` the reader that fits the file, if the file has its end and a size that can be.
template <class Result>
std::optional<Result> WithReader(File file, int largestSide, auto use) {
    const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
    const auto test = [&](auto&& reader) -> std::optional<Result> {
        const auto [least, most] = std::minmax(reader.width, reader.height);
        if (least <= 0 || most > largestSide || text.rfind(reader.ending) == text.npos ||
            static_cast<std::uint64_t>(least) * most > file.size() * mostPixelsPerByte)
            return std::nullopt;
        return use(reader);
    };
    if (text.starts_with(PngReader::beginning)) return test(PngReader(file));
    if (text.starts_with(JpegReader::beginning)) return test(JpegReader(file));
    return std::nullopt;
}

}  // namespace

std::optional<Picture> DecodePicture(File file, int largestSide) {
    return WithReader<Picture>(file, largestSide, [](auto& reader) {
        Picture picture = Picture::Filled(reader.width, reader.height, {});
        return reader.Read(picture.pixels.data()) ? std::optional(std::move(picture)) : std::nullopt;
    });
}

std::optional<Region> MeasurePicture(File file) {
    return WithReader<Region>(file, largestPicture, [](auto& reader) {
        return Region{0, 0, reader.width, reader.height};
    });
}

}  // namespace engine
