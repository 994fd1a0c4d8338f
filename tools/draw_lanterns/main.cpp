/*
 * Renders the frames of a seven-second film and pipes them as raw RGB bytes into ffmpeg, which
 * adds the music and encodes both. main asks Draw for one frame after another, in the order of
 * time, since the raw stream doesn't say which frame is which. Draw builds the lake for that
 * moment and works on its rows in parallel; each row writes only its own bytes.
 */
#include <algorithm>
#include <cstdio>
#include <iostream>
#include <string>
#include <vector>

#include "tools/draw_lanterns/lake.h"
#include "tools/support/in_parallel.h"

// The movie of the lanterns over the lake, with the first bars of the music. Run it after a change, and
// commit what it makes. It needs the command ffmpeg:
//
//     draw_lanterns content

namespace {

constexpr int width = 1280, height = 720, framesPerSecond = 30;
constexpr float seconds = 7;

std::vector<std::uint8_t> Draw(float time) {
    std::vector<std::uint8_t> bytes(3 * width * height);
    const Lake lake(time);
    // The smallest of the three wins: at 0.4 s the first gives 0.5, from 0.8 s to 5.8 s the limit
    // of 1 holds, and at 6.4 s the second gives 0.5.
    const float light = std::min({time / 0.8f, (seconds - time) / 1.2f, 1.0f});  // out of the dark and back
    CountInParallel(height, [&](std::size_t y) {
        for (std::size_t x = 0; x < width; ++x) {
            // Both are divided by the height, which keeps the pixels square: x ends near 1.78.
            // Rows run downwards, so y is turned round.
            const Vector2 place{(static_cast<float>(x) + 0.5f) / height,
                                1 - (static_cast<float>(y) + 0.5f) / height};
            const Color32 colour = Color32::From(lake.At(place) * light);
            std::uint8_t* to = &bytes[3 * (y * width + x)];
            to[0] = colour.r, to[1] = colour.g, to[2] = colour.b;
        }
    });
    return bytes;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "usage: draw_lanterns CONTENT\n";
        return 2;
    }
    const std::string content = arguments[1];
    const std::string size = std::to_string(width) + "x" + std::to_string(height);
    const std::string command =
        "ffmpeg -v error -y -f rawvideo -pix_fmt rgb24 -s " + size + " -r " +
        std::to_string(framesPerSecond) + " -i - -i '" + content + "/archives/music/marshlight.ogg' -t " +
        std::to_string(seconds) +
        " -vf scale=out_color_matrix=bt709:out_range=tv -colorspace bt709 -pix_fmt yuv420p"
        " -c:v libvpx-vp9 -crf 34 -b:v 0 -cpu-used 1 -row-mt 1"
        " -af afade=in:d=0.2,afade=out:st=5.2:d=1.8 -c:a libopus -b:a 64k"
        " -map_metadata -1 -fflags +bitexact '" +
        content + "/movies/lanterns.webm'";
    FILE* encoder = popen(command.c_str(), "w");
    if (!encoder) return 1;
    for (int frame = 0; frame < static_cast<int>(seconds * framesPerSecond); ++frame) {
        const auto bytes = Draw(static_cast<float>(frame) / framesPerSecond);
        std::fwrite(bytes.data(), 1, bytes.size(), encoder);
    }
    // Waits until ffmpeg has ended; only then is its exit status known.
    return pclose(encoder) == 0 ? 0 : 1;
}
