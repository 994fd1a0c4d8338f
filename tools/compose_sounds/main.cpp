#include <filesystem>
#include <iostream>
#include <sstream>

#include "tools/compose_sounds/synth.h"

// The music and the interface's sounds of the opening. Run it after a change, and commit what it makes:
//
//     compose_sounds content

namespace {

constexpr Partial chimePartials[]{{1, 1, 2.2f}, {2, 0.2f, 1.3f}, {2.76f, 0.14f, 0.6f}, {5.4f, 0.08f, 0.22f}};
constexpr Partial harpPartials[]{{1, 1, 2.6f},     {2, 0.42f, 1.7f},  {3, 0.16f, 1.1f},
                                 {4, 0.08f, 0.7f}, {5, 0.035f, 0.5f}, {6, 0.02f, 0.3f}};
constexpr Partial stringPartials[]{
    {1, 1, 30}, {2, 0.35f, 30}, {3, 0.16f, 30}, {4, 0.06f, 30}, {5, 0.03f, 30}};
constexpr Partial woodPartials[]{{1, 1, 0.14f}, {2.6f, 0.3f, 0.06f}, {4.9f, 0.1f, 0.03f}};
// A small bronze bell: a hum below the stroke, a minor third above it, and metal on top.
constexpr Partial bellPartials[]{{0.5f, 0.4f, 3.4f},  {1, 1, 2.6f},     {1.2f, 0.45f, 1.9f},
                                 {1.5f, 0.2f, 1.4f},  {2, 0.35f, 1.1f}, {2.67f, 0.16f, 0.6f},
                                 {4.1f, 0.08f, 0.25f}};

constexpr Instrument chime{chimePartials, 0.004f, 0, 0.0006f};
constexpr Instrument harp{harpPartials, 0.006f, 0, 0.0004f};
constexpr Instrument strings{stringPartials, 1.4f, 1.8f, 0.0022f};
constexpr Instrument wood{woodPartials, 0.002f, 0};
constexpr Instrument bell{bellPartials, 0.003f, 0, 0.0008f};

std::vector<std::string> Words(const std::string& text) {
    std::vector<std::string> words;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

/// A calm tune over sixteen bars that leads back to its beginning.
void ComposeMarshlight(const std::string& path) {
    struct Bar {
        const char* chord;   // from the bass upwards
        const char* melody;  // in eighths; "-" holds the note, "." is a rest
    };
    constexpr Bar bars[]{
        {"f2 c3 a3 e4 f3", "c5 - - a4 g4 - - -"},    {"d2 a2 f3 c4 e3", "f4 - g4 - a4 - - -"},
        {"bb2 f3 a3 d4 f3", "d5 - - c5 a4 - - -"},   {"c2 g2 e3 d4 g3", "g4 - - - . . . ."},
        {"f2 c3 a3 e4 f3", "c5 - - a4 g4 - - -"},    {"a2 e3 g3 c4 e3", "e5 - - d5 c5 - - -"},
        {"bb2 f3 a3 d4 f3", "d5 - c5 - a4 - f4 -"},  {"c2 g2 e3 d4 g3", "g4 - - - - - . ."},
        {"g2 d3 f3 bb3 d3", ". . bb4 - d5 - f5 -"},  {"c2 g2 e3 c4 g3", "e5 - - d5 c5 - - -"},
        {"a2 e3 g3 c4 e3", ". . c5 - e5 - g5 -"},    {"d2 a2 f3 c4 e3", "f5 - - e5 d5 - - -"},
        {"bb2 f3 a3 d4 f3", ". . d5 - c5 - a4 -"},   {"a2 e3 g3 c4 e3", "c5 - - - a4 - g4 -"},
        {"g2 d3 f3 bb3 d3", "bb4 - - a4 g4 - f4 -"}, {"c2 g2 f3 bb3 g3", "g4 - - - . . . ."},
    };
    constexpr int harpPattern[]{0, 1, 2, 3, 4, 2, 3, 2};  // tones of the chord
    constexpr float eighth = 0.42f, bar = 8 * eighth;

    Recording recording(std::size(bars) * bar, true);
    std::mt19937 hand(3);  // nobody plays quite evenly
    std::uniform_real_distribution<float> late(0, 0.018f), touch(0.8f, 1);
    float start = 0;
    for (const Bar& now : bars) {
        const auto chord = Words(now.chord), melody = Words(now.melody);
        for (int i = 0; i < 8; ++i) {
            const float accent = i == 0 ? 0.5f : 0.3f;
            const std::string& tone = chord.at(static_cast<std::size_t>(harpPattern[i]));
            recording.Play(harp, {start + static_cast<float>(i) * eighth + late(hand), 0, FrequencyOf(tone),
                                  accent * touch(hand), -0.25f});
        }
        for (std::size_t i = 1; i < 4; ++i)
            recording.Play(strings, {start, bar - 0.4f, FrequencyOf(chord[i]), 0.055f,
                                     0.4f * static_cast<float>(i) - 0.8f});
        for (std::size_t i = 0; i < melody.size(); ++i)
            if (melody[i] != "-" && melody[i] != ".")
                recording.Play(chime, {start + static_cast<float>(i) * eighth + late(hand), 0,
                                       FrequencyOf(melody[i]), 0.34f * touch(hand), 0.2f});
        // A light over the water, now and then.
        if (const int i = static_cast<int>(&now - bars); i % 4 >= 2)
            recording.Play(
                chime, {start + 5 * eighth, 0, 4 * FrequencyOf(chord[3]), 0.05f, i % 8 < 4 ? -0.8f : 0.8f});
        start += bar;
    }
    recording.AddRoom(0.3f, 2.4f);
    recording.Finish(0.6f);
    recording.Save(path, 0.25);
}

/// The opening's lantern, when somebody touches it.
void ComposeBell(const std::string& path) {
    Recording recording(3, false);
    recording.Play(bell, {0, 0, FrequencyOf("f5"), 1, -0.1f});
    recording.Play(bell, {0.01f, 0, FrequencyOf("c6"), 0.25f, 0.2f});
    recording.AddRoom(0.2f, 1.2f);
    recording.Finish(0.6f);
    recording.Save(path, 0.4);
}

/// In the music's key, so that they never grate.
void ComposeInterface(const std::string& folder) {
    const auto make = [&](const std::string& name, float seconds, float peak, auto play) {
        Recording recording(seconds, false);
        play(recording);
        recording.AddRoom(0.12f, 0.5f);
        recording.Finish(peak);
        recording.Save(folder + "/" + name + ".ogg", 0.4);
    };
    make("move", 0.25f, 0.16f, [](Recording& r) { r.Play(wood, {0, 0, FrequencyOf("c6"), 1}); });
    make("confirm", 1.2f, 0.32f, [](Recording& r) {
        r.Play(chime, {0, 0, FrequencyOf("c6"), 0.7f, -0.2f});
        r.Play(chime, {0.075f, 0, FrequencyOf("f6"), 1, 0.2f});
    });
    make("cancel", 0.7f, 0.26f, [](Recording& r) {
        r.Play(wood, {0, 0, FrequencyOf("a5"), 0.8f});
        r.Play(harp, {0.07f, 0, FrequencyOf("d5"), 0.6f});
    });
    make("page", 0.45f, 0.2f, [](Recording& r) {
        r.Whisper(0, 0.3f, 900, 3800, 1);
        r.Play(wood, {0.24f, 0, FrequencyOf("f4"), 0.25f});
    });
}

}  // namespace

int main(int count, char** arguments) try {
    if (count != 2) {
        std::cerr << "usage: compose_sounds CONTENT\n";
        return 2;
    }
    const std::string content = arguments[1];
    const std::string music = content + "/archives/music", cues = content + "/bundles/sounds";
    std::filesystem::create_directories(music);
    std::filesystem::create_directories(cues);
    ComposeMarshlight(music + "/marshlight.ogg");
    ComposeInterface(cues);
    ComposeBell(content + "/bundles/opening/bell.ogg");
} catch (const std::exception& error) {
    std::cerr << "compose_sounds: " << error.what() << '\n';
    return 1;
}
