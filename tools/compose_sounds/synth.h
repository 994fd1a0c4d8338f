#pragma once

#include <random>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A small orchestra: instruments whose tones are sums of sines, and a room for them to sound in.

inline constexpr int rate = 48000;

/// One overtone: its place above the ground tone, its loudness, and the seconds until it has nearly died
/// away.
struct Partial {
    float ratio, level, decay;
};

struct Instrument {
    std::span<const Partial> partials;
    float attack;      // seconds
    float release;     // seconds, after the note's length; 0 lets it ring
    float detune = 0;  // of a second string, as a part of the frequency
};

struct Note {
    float start, length;  // seconds
    float frequency;
    float level;
    float pan = 0;  // -1 left, 1 right
};

/// Left and right samples. What rings on past the end of a loop is heard at its beginning.
class Recording {
public:
    Recording(float seconds, bool loops);

    void Play(const Instrument& instrument, const Note& note);
    /// Air through a band that glides from one frequency to the other.
    void Whisper(float start, float length, float from, float to, float level);
    void AddRoom(float level, float seconds);
    /// Brings the loudest sample to this level and rounds off the ends.
    void Finish(float peak);
    void Save(const std::string& path, double quality) const;

private:
    struct Pair {
        float left = 0, right = 0;
    };
    void Add(std::size_t at, float value, float pan);

    std::vector<Pair> samples;
    bool loops;
    std::mt19937 random{7};
};

/// "a4" is 440 Hz; also "bb3", "f#5".
float FrequencyOf(std::string_view name);
