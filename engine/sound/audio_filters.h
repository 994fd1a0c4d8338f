#pragma once

#include <array>
#include <span>
#include <vector>

namespace engine {

/// The place that a sound is heard in.
enum class ReverbPreset { Off, Room, Hall, Cave };

/// What a sound goes through on its way to the ear. It may change at any time.
struct AudioFilters {
    ReverbPreset reverbPreset = ReverbPreset::Off;
    bool lowPass = false;  // dull, as through a wall
};

// These work on blocks of left and right samples, and glide over a block from one setting to the next, since
// a step would click.

/// The echoes of a room: delays that feed one another, each round quieter and duller than the one before.
class AudioReverbFilter {
public:
    void Process(std::span<float> pairs, ReverbPreset preset);
    /// Echoes are on their way.
    bool IsRinging() const;

private:
    struct Room {
        float level = 0;
        float feedback = 0;    // what is left of an echo after a round
        float brightness = 1;  // what is left of its high tones
    };
    struct Delay {
        std::vector<float> samples;  // a ring
        std::size_t place = 0;
        float dulled = 0;
    };

    static const std::array<Room, 4> rooms;  // by preset

    Room room;
    std::array<Delay, 8> delays;
    std::size_t quietFor = 0;  // samples since something could be heard
};

/// Takes the high tones away.
class AudioLowPassFilter {
public:
    void Process(std::span<float> pairs, bool on);

private:
    float openness = 1;           // what comes through of a sudden change; 1 is everything
    std::array<float, 2> once{};  // left and right
    std::array<float, 2> twice{};
};

}  // namespace engine
