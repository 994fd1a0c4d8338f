#pragma once

#include <atomic>
#include <memory>
#include <span>

#include "engine/sound/audio_clip.h"

namespace engine {

/// One clip being played.
struct Voice {
    std::unique_ptr<SoundStream> stream;
    double length = 0;

    // Set by the main thread while the mixer plays.
    std::atomic<float> volume = 1, pan = 0;  // pan from -1, left, to 1
    std::atomic<bool> loop = false, paused = false, stopped = false;

    // Told by the mixer.
    std::atomic<double> position = 0;  // seconds; 0 again at the end
    std::atomic<bool> over = false;

    // The mixer's own.
    float left = -1, right = -1;  // the factors at the end of the last block; below 0 before the first
};

/// Adds up the voices, on the sound card's thread. One that is stopped leaves as soon as it has fallen
/// silent. Without a card nothing is mixed, but time runs
/// on all the same.
namespace Mixer {

inline constexpr int rate = 48000;

/// False when there is no sound card. The game goes on without, and takes the next one that it finds.
bool OpenDevice();
bool HasDevice();
void CloseDevice();

void Add(std::shared_ptr<Voice> voice);

/// The loop's step: lets go of the voices that have left, and moves the others on when no card does.
void Step(float delta);
/// The next left and right samples of everything that plays.
void Mix(std::span<float> pairs);

}  // namespace Mixer

}  // namespace engine
