#pragma once

#include <memory>
#include <optional>
#include <string>
#include <variant>

#include "engine/pictures/picture.h"

namespace engine {

struct MovieInfo {
    int width = 0, height = 0;  // 0 for a movie without pictures
    float frameRate = 0;
    double length = 0;  // seconds
    bool hasSound = false;
};

/// Decodes a movie step by step: its pictures, and the first of its sound tracks. One thread at a time.
class MovieFile {
public:
    /// The path of a file, or the bytes of one.
    using Source = std::variant<std::string, std::shared_ptr<const std::vector<std::uint8_t>>>;

    /// A FormatError for what is no WebM file or can't be decoded.
    explicit MovieFile(const Source& source);
    ~MovieFile();

    struct TimedPicture {
        double time;
        Picture picture;
    };
    struct TimedSound {
        double time;
        std::vector<float> pairs;  // left and right, as the mixer wants them
    };

    const MovieInfo& Info() const;
    // What is damaged is left out; none at the end.
    std::optional<TimedPicture> NextPicture();
    std::optional<TimedSound> NextSound();
    /// Back to the beginning.
    void Rewind();

private:
    struct Decoder;
    std::unique_ptr<Decoder> decoder;
};

}  // namespace engine
