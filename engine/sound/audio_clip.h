#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/scene/object.h"

namespace engine {

/// Reads a clip's samples as the mixer wants them: left and right, 48,000 of each a second.
class SoundStream {
public:
    virtual ~SoundStream() = default;
    /// Fills pairs of samples; fewer than asked for at the end of the clip.
    virtual std::size_t Read(std::span<float> pairs) = 0;
    virtual void Rewind() = 0;
};

/// A sound as its file holds it. It is decoded while it plays, so a long one costs no more memory than its
/// file.
class AudioClip : public Asset {
public:
    /// OGG, WAV, FLAC and what else libsndfile knows; a FormatError for anything else.
    AudioClip(std::string name, std::vector<std::uint8_t> file);

    float Length() const { return length; }  // seconds
    std::unique_ptr<SoundStream> Open() const;

private:
    std::shared_ptr<const std::vector<std::uint8_t>> file;  // a playing stream holds on to it
    float length = 0;
};

}  // namespace engine
