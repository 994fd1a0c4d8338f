#include "tools/build_content/voice_levels.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>

#include "engine/base/little_endian.h"
#include "engine/sound/audio_clip.h"

/// The engine's objects are made for one thread; the stream needs none of them.
static std::unique_ptr<engine::SoundStream> Open(const engine::ZipEntry& voice) {
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    return engine::AudioClip(voice.name, voice.bytes).Open();
}

Output::Bytes LevelsOf(const engine::ZipEntry& voice) {
    constexpr std::int32_t framesPerLevel = 2;
    constexpr std::size_t pairsPerLevel = 48000 / 60 * framesPerLevel;
    constexpr float loudest = 0.25f;  // on average over a clear vowel

    // Whoever plays it says who speaks; the rest is spare.
    constexpr std::array<std::int32_t, 8> header{-1, 0, 0, 0, framesPerLevel};
    Output::Bytes levels(sizeof(header));
    engine::StoreLE(levels.data(), header);

    const auto stream = Open(voice);
    std::array<float, pairsPerLevel * 2> samples;
    while (stream->Read(samples) == pairsPerLevel) {
        float sum = 0;
        for (const float sample : samples) sum += sample * sample;
        const float level = std::sqrt(sum / samples.size()) / loudest;
        levels.push_back(static_cast<std::uint8_t>(std::min(level, 1.0f) * 255));
    }
    return levels;
}
