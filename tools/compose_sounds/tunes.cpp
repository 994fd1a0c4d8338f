/*
 * Holds the seven loops as text and plays each into a looping Recording. Compose goes bar by bar:
 * the harp walks the pattern through the bar's chord, the strings hold three of its tones, and the
 * lead plays the melody. What rings past the last bar wraps round to the first, so a tune is just
 * as long as its bars. Room, peak and saving follow once all notes are in.
 */
#include "tools/compose_sounds/tunes.h"

#include <random>
#include <span>
#include <sstream>
#include <string_view>
#include <vector>

#include "tools/compose_sounds/instruments.h"

namespace {

// A melody needs one word for each character of its tune's pattern, or it ends early or runs into
// the next bar. A chord needs a tone for the pattern's highest digit, and at least four in any
// case, because the strings take tones 1 to 3 without a check.
struct Bar {
    const char* chord;   // from the bass upwards
    const char* melody;  // in eighths; "-" holds the note, "." is a rest
};

struct Tune {
    const char* file;
    // Only a view, so the bars must outlive the tune; the tables below are there for the whole
    // run.
    std::span<const Bar> bars;
    float eighth;              // seconds
    // Its length also sets the length of a bar: eight characters for Marshlight, six for the
    // waltz, five for the music box.
    std::string_view pattern;  // the harp's bar, in eighths: tones of the chord, or "." for none
    Instrument lead;
    float leadLevel;
    int raindrops = 0;  // in each bar
    double quality = 0.1;
};

// All keep near to F major, the key of the interface's sounds, and lead back to their beginning.

/// Calm, over sixteen bars.
constexpr Bar marshlight[]{
    {"f2 c3 a3 e4 f3", "c5 - - a4 g4 - - -"},    {"d2 a2 f3 c4 e3", "f4 - g4 - a4 - - -"},
    {"bb2 f3 a3 d4 f3", "d5 - - c5 a4 - - -"},   {"c2 g2 e3 d4 g3", "g4 - - - . . . ."},
    {"f2 c3 a3 e4 f3", "c5 - - a4 g4 - - -"},    {"a2 e3 g3 c4 e3", "e5 - - d5 c5 - - -"},
    {"bb2 f3 a3 d4 f3", "d5 - c5 - a4 - f4 -"},  {"c2 g2 e3 d4 g3", "g4 - - - - - . ."},
    {"g2 d3 f3 bb3 d3", ". . bb4 - d5 - f5 -"},  {"c2 g2 e3 c4 g3", "e5 - - d5 c5 - - -"},
    {"a2 e3 g3 c4 e3", ". . c5 - e5 - g5 -"},    {"d2 a2 f3 c4 e3", "f5 - - e5 d5 - - -"},
    {"bb2 f3 a3 d4 f3", ". . d5 - c5 - a4 -"},   {"a2 e3 g3 c4 e3", "c5 - - - a4 - g4 -"},
    {"g2 d3 f3 bb3 d3", "bb4 - - a4 g4 - f4 -"}, {"c2 g2 f3 bb3 g3", "g4 - - - . . . ."},
};
/// A light waltz.
constexpr Bar plumBlossom[]{
    {"f2 c3 a3 c4 f3", "a5 - c6 - a5 g5"},   {"d2 a2 f3 a3 d3", "f5 - - - d5 f5"},
    {"bb2 f3 bb3 d4 f3", "g5 - f5 - d5 -"},  {"c2 g2 e3 c4 g3", "c5 - - - . ."},
    {"f2 c3 a3 c4 f3", "a5 - c6 - d6 c6"},   {"a2 e3 a3 c4 e3", "a5 - - - g5 a5"},
    {"g2 d3 g3 bb3 d3", "bb5 - a5 - f5 -"},  {"c2 g2 e3 c4 g3", "g5 - - - . ."},
    {"bb2 f3 bb3 d4 f3", "d6 - - c6 bb5 -"}, {"f2 c3 a3 c4 f3", "c6 - a5 - f5 -"},
    {"g2 d3 g3 bb3 d3", "g5 a5 bb5 - d5 -"}, {"c2 g2 f3 bb3 g3", "g5 - - - f5 g5"},
};
/// A rowing song in six-eight.
constexpr Bar ferryRain[]{
    {"d2 a2 f3 a3 d3", "d5 - - f5 - e5"},     {"d2 a2 f3 a3 d3", "d5 - a4 a4 - -"},
    {"c2 g2 e3 c4 g3", "c5 - - e5 - d5"},     {"a2 e3 a3 c4 e3", "c5 - a4 a4 - -"},
    {"bb2 f3 bb3 d4 f3", "bb4 - d5 f5 - g5"}, {"f2 c3 a3 c4 f3", "a5 - - f5 - -"},
    {"g2 d3 g3 bb3 d3", "g5 - f5 d5 - bb4"},  {"a2 e3 a3 c4 e3", "a4 - - - - ."},
    {"bb2 f3 bb3 d4 f3", "f5 - - g5 - f5"},   {"c2 g2 e3 c4 g3", "e5 - - c5 - e5"},
    {"d2 a2 f3 a3 d3", "d5 - - - - -"},       {"a2 e3 a3 c4 e3", ". . . a4 - c5"},
};
/// Few strokes, far apart.
constexpr Bar mistBell[]{
    {"d2 a2 e3 a3 d3", "a4 - - - d5 - - -"},  {"c2 g2 e3 d4 g3", "e5 - - - - - . ."},
    {"bb2 f3 a3 d4 f3", "f5 - - - d5 - - -"}, {"a2 e3 g3 d4 e3", "a4 - - - - - . ."},
    {"g2 d3 a3 bb3 d3", "d5 - - - g4 - - -"}, {"a2 e3 g3 c4 e3", "a4 - - - - - . ."},
};
/// Each line sinks, like a leaf.
constexpr Bar alderFall[]{
    {"g2 d3 g3 bb3 d3", "d5 - bb4 a4 g4 - - -"},   {"eb2 bb2 g3 bb3 eb3", "g5 - eb5 d5 bb4 - - -"},
    {"bb2 f3 bb3 d4 f3", "f5 - d5 c5 bb4 - d5 -"}, {"f2 c3 a3 c4 f3", "c5 - a4 - f4 - . ."},
    {"g2 d3 g3 bb3 d3", "bb5 - a5 g5 d5 - - -"},   {"eb2 bb2 g3 bb3 eb3", "g5 - f5 eb5 bb4 - c5 -"},
    {"d2 a2 f3 a3 d3", "d5 - c5 a4 f4 - a4 -"},    {"g2 d3 g3 bb3 d3", "g4 - - - . . bb4 c5"},
};
/// A music box in five.
constexpr Bar starWater[]{
    {"bb2 f3 a3 d4 f4", "f5 a5 - e6 -"},  {"c3 g3 c4 e4 g4", "d6 - c6 g5 -"},
    {"bb2 f3 a3 d4 f4", "f5 a5 - e6 -"},  {"a2 e3 g3 c4 e4", "g6 - e6 - -"},
    {"d3 a3 c4 f4 a4", "f6 e6 - a5 -"},   {"c3 g3 c4 e4 g4", "c6 d6 - g5 -"},
    {"g2 d3 bb3 d4 f4", "bb5 - a5 f5 -"}, {"a2 e3 g3 c4 e4", "e5 - - . ."},
    {"bb2 f3 a3 d4 f4", "d5 f5 a5 d6 -"}, {"c3 g3 c4 e4 g4", "c6 - - . ."},
};
/// At a walking pace. It begins as Marshlight does, and finds the ground that the other never touches.
constexpr Bar homeward[]{
    {"f2 c3 a3 c4 f3", "c5 - - a4 g4 - a4 -"},   {"d2 a2 f3 a3 d3", "f4 - - - a4 - c5 -"},
    {"bb2 f3 bb3 d4 f3", "d5 - - f5 d5 - c5 -"}, {"c2 g2 e3 c4 g3", "c5 - - - . . c5 d5"},
    {"d2 a2 f3 a3 d3", "f5 - - e5 d5 - a4 -"},   {"bb2 f3 bb3 d4 f3", "bb4 - d5 - c5 - a4 -"},
    {"c2 g2 f3 bb3 g3", "g4 - - a4 bb4 - g4 -"}, {"f2 c3 a3 c4 f3", "f4 - - - - - . ."},
};

constexpr Tune tunes[]{
    {"marshlight", marshlight, 0.42f, "01234232", chime, 0.34f, 0, 0.25},
    {"plumblossom", plumBlossom, 0.29f, "0.2.3.", harp, 0.42f},
    {"ferryrain", ferryRain, 0.33f, "012321", flute, 0.2f, 7},
    {"mistbell", mistBell, 0.52f, "0..1..3.", bell, 0.3f},
    {"alderfall", alderFall, 0.37f, "0321.324", harp, 0.5f},
    {"starwater", starWater, 0.42f, "01342", chime, 0.3f},
    {"homeward", homeward, 0.38f, "0.231.23", flute, 0.22f},
};

// Splits at any run of white space, so a melody may be spaced freely, but each "-" and "." must
// stand apart.
std::vector<std::string> Words(const std::string& text) {
    std::vector<std::string> words;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

void Compose(const Tune& tune, const std::string& path) {
    const auto eighths = [&](std::size_t count) { return static_cast<float>(count) * tune.eighth; };
    // Marshlight's bar is 8 * 0.42 = 3.36 s, and its sixteen bars make a loop of 53.76 s.
    const float bar = eighths(tune.pattern.size());
    Recording recording(static_cast<float>(tune.bars.size()) * bar, true);
    // The fixed seed gives each run the same performance. All parts draw from this one generator
    // in turn, so one more draw anywhere shifts the timing and touch of whatever follows it.
    std::mt19937 hand(3);  // nobody plays quite evenly
    std::uniform_real_distribution<float> late(0, 0.018f), touch(0.8f, 1), anywhere(0, 1);
    float start = 0;
    for (const Bar& now : tune.bars) {
        const auto chord = Words(now.chord), melody = Words(now.melody);
        for (std::size_t i = 0; i < tune.pattern.size(); ++i) {
            if (tune.pattern[i] == '.') continue;
            const float accent = i == 0 ? 0.5f : 0.3f;
            // A digit counts from the bass, so '0' is the lowest tone. A digit beyond the chord
            // throws.
            const std::string& tone = chord.at(static_cast<std::size_t>(tune.pattern[i] - '0'));
            recording.Play(
                harp, {start + eighths(i) + late(hand), 0, FrequencyOf(tone), accent * touch(hand), -0.25f});
        }
        // Tones 1 to 3 sit at -0.4, 0 and 0.4. They are let go 0.4 s before the bar ends and fade
        // for 1.8 s, so they fall silent 1.4 s into the next bar, just as its strings reach their
        // full level after an attack of 1.4 s.
        for (std::size_t i = 1; i < 4; ++i)
            recording.Play(strings, {start, bar - 0.4f, FrequencyOf(chord[i]), 0.055f,
                                     0.4f * static_cast<float>(i) - 0.8f});
        for (std::size_t i = 0; i < melody.size(); ++i) {
            // A "-" is skipped here because the note before it has already counted it. One at the
            // start of a bar is therefore silent: a note can't be held across bars.
            if (melody[i] == "-" || melody[i] == ".") continue;
            // In "c5 - - a4 g4 - - -" the c5 ends at 3, a4 at 4 and g4 at 8.
            std::size_t end = i + 1;
            while (end < melody.size() && melody[end] == "-") ++end;
            // The 0.1 s taken off parts a note from the next: three eighths of 0.42 s last 1.16 s.
            // Only a lead with a release, such as the flute, heeds this length; the others ring
            // on.
            recording.Play(tune.lead, {start + eighths(i) + late(hand), eighths(end - i) - 0.1f,
                                       FrequencyOf(melody[i]), tune.leadLevel * touch(hand), 0.2f});
        }
        // A light over the water, now and then.
        if (const auto i = &now - tune.bars.data(); i % 4 >= 2)
            recording.Play(chime, {start + eighths(tune.pattern.size() - 3), 0, 4 * FrequencyOf(chord[3]),
                                   0.05f, i % 8 < 4 ? -0.8f : 0.8f});
        // Drops fall anywhere in the bar, three octaves above one of the chord's tones 1 to 3, so
        // they stay in harmony. The pan runs from -0.8 to 0.8, which leaves space for the 0.15
        // that Play adds.
        for (int i = 0; i < tune.raindrops; ++i)
            recording.Play(wood, {start + bar * anywhere(hand), 0, 8 * FrequencyOf(chord[1 + hand() % 3]),
                                  0.07f * anywhere(hand), 1.6f * anywhere(hand) - 0.8f});
        start += bar;
    }
    // The room is added to the finished loop so that echoes of the last bar can reach the first.
    recording.AddRoom(0.3f, 2.4f);
    recording.Finish(0.6f);
    recording.Save(path, tune.quality);
}

}  // namespace

void ComposeTunes(const std::string& folder) {
    for (const Tune& tune : tunes) Compose(tune, folder + "/" + tune.file + ".ogg");
}
