/*
 * Renders notes into stereo samples and saves them as Ogg Vorbis. Play and Whisper add their sound
 * to the shared sample buffer through Add, which places it left or right and wraps or drops what
 * runs past the end. AddRoom then works on the whole mix, Finish scales it, and Save writes it
 * without changing it, so they must be called in that order after the last note.
 */
#include "tools/compose_sounds/synth.h"

#include <ogg/ogg.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>
#include <stdexcept>

#include "engine/assets/files.h"

namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;

std::size_t Samples(float seconds) { return static_cast<std::size_t>(seconds * rate); }

/// From 0 to 1 without a corner.
float Smooth(float t) { return t >= 1 ? 1 : t <= 0 ? 0 : t * t * (3 - 2 * t); }

/// The encoder draws a serial number for each file, and writes it on every page. Without it, the same sound
/// is the same file.
void ClearSerialNumber(const std::string& path) {
    auto file = engine::Files::Read(path);
    for (auto* head = file.data(); head != file.data() + file.size();) {
        // An Ogg page starts with 27 bytes, the last of which counts the lengths that follow, and
        // those add up to the size of the body. With two lengths of 255 and 40, the header has 29
        // bytes and the body 295.
        const long headLength = 27 + head[26];
        auto* const body = head + headLength;
        const long bodyLength = std::accumulate(head + 27, body, 0L);
        // The serial number takes bytes 14 to 17. The page's checksum covers it, so it is set anew
        // below, or readers would reject the page.
        std::fill_n(head + 14, 4, 0);
        ogg_page page{head, headLength, body, bodyLength};
        ogg_page_checksum_set(&page);
        head = body + bodyLength;
    }
    engine::Files::Write(path, file);
}

}  // namespace

float FrequencyOf(std::string_view name) {
    constexpr std::array<int, 7> steps{9, 11, 0, 2, 4, 5, 7};  // of a to g, above c
    int step = steps.at(static_cast<std::size_t>(name.at(0) - 'a'));
    if (name.at(1) == 'b') --step;
    if (name.at(1) == '#') ++step;
    const int octave = name.back() - '0';
    // The exponent counts semitones from a4: "bb3" gives 11 - 1 - 9 - 12 = -11, about 233 Hz.
    // Octaves change at c, not at a.
    return 440 * std::exp2(static_cast<float>(step - 9 + 12 * (octave - 4)) / 12);
}

Recording::Recording(float seconds, bool loops) : samples(Samples(seconds)), loops(loops) {}

void Recording::Add(std::size_t at, float value, float pan) {
    if (at >= samples.size() && !loops) return;
    Pair& pair = samples[at % samples.size()];
    // The squares of the two gains add up to 1, so a sound is equally strong wherever it sits. The
    // pan must stay within -1 and 1, including the 0.15 that Play adds, or a root would get a
    // negative number.
    pair.left += value * std::sqrt((1 - pan) / 2);
    pair.right += value * std::sqrt((1 + pan) / 2);
}

void Recording::Play(const Instrument& instrument, const Note& note) {
    for (const Partial& partial : instrument.partials)
        for (const float side : {-1.0f, 1.0f}) {
            const float frequency = note.frequency * partial.ratio * (1 + side * instrument.detune);
            // Partials above 19200 Hz are left out, well before half the rate, where they would
            // fold back as wrong tones.
            if (frequency > 0.4f * rate) continue;
            // A sine that dies away is a point that turns and nears the middle.
            const float angle = turn * frequency / rate;
            // e to the power of -6.9 is about a thousandth, which is reached after `decay`
            // seconds.
            const float shrink = std::exp(-6.9f / (partial.decay * rate));
            const float c = std::cos(angle) * shrink, s = std::sin(angle) * shrink;
            // With x at 0 the sine starts without a jump. The level is halved because the two
            // detuned sides add up.
            float x = 0, y = note.level * partial.level / 2;

            const float ringing =
                instrument.release > 0 ? note.length + instrument.release : partial.decay * 1.4f;
            for (std::size_t i = 0; i < Samples(ringing); ++i) {
                const float time = static_cast<float>(i) / rate;
                // The new y needs the old x, which the next line overwrites.
                const float x0 = x;
                x = x * c + y * s;
                y = y * c - x0 * s;
                const float end = instrument.release > 0 ? instrument.release : partial.decay * 0.2f;
                const float shape = Smooth(time / instrument.attack) * Smooth((ringing - time) / end);
                Add(Samples(note.start) + i, x * shape, note.pan + side * 0.15f);
            }
        }
}

void Recording::Whisper(float start, float length, float from, float to, float level) {
    std::uniform_real_distribution<float> noise(-1, 1);
    float low = 0, band = 0;
    for (std::size_t i = 0; i < Samples(length); ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(Samples(length));
        // The glide is even in pitch, not in hertz: from 900 to 3800 Hz it passes about 1849 Hz
        // halfway.
        const float f = 2 * std::sin(turn / 2 * from * std::pow(to / from, t) / rate);
        low += f * band;
        band += f * (noise(random) - low - 0.7f * band);
        const float shape = Smooth(t * 4) * Smooth((1 - t) * 1.6f);
        Add(Samples(start) + i, band * level * shape, 0.5f - t);
    }
}

/// Four echoes of different lengths that feed each other, each time a little darker.
void Recording::AddRoom(float level, float seconds) {
    constexpr std::array<std::size_t, 4> lengths{1427, 1867, 2399, 3119};
    std::array<std::vector<float>, 4> echoes;
    std::array<float, 4> dark{}, keep{};
    for (std::size_t i = 0; i < 4; ++i) {
        echoes[i].resize(lengths[i]);
        // A longer echo loses more on each pass, so all four die away together: over 2.4 seconds,
        // the one of 1427 samples keeps about 0.92 each time.
        keep[i] = std::exp(-6.9f * static_cast<float>(lengths[i]) / (seconds * rate));
    }
    const std::vector<Pair> dry = samples;
    // A loop's beginning hears the room that its end has left.
    const std::size_t first = loops ? samples.size() : 0;
    for (std::size_t at = 0; at < first + samples.size(); ++at) {
        const Pair in = dry[at % dry.size()];
        std::array<float, 4> out{};
        float sum = 0;
        for (std::size_t i = 0; i < 4; ++i) {
            dark[i] += 0.35f * (echoes[i][at % lengths[i]] - dark[i]);
            out[i] = dark[i] * keep[i];
            sum += out[i];
        }
        // Taking half the sum from each echo mixes the four without adding energy, so `keep` and
        // the darkening alone make the room fade.
        for (std::size_t i = 0; i < 4; ++i)
            echoes[i][at % lengths[i]] = (i % 2 ? in.right : in.left) + out[i] - sum / 2;
        if (at < first) continue;
        samples[at - first].left += (out[0] - out[2]) * level;
        samples[at - first].right += (out[1] - out[3]) * level;
    }
}

void Recording::Finish(float peak) {
    float loudest = 0;
    for (const Pair& pair : samples) loudest = std::max({loudest, std::abs(pair.left), std::abs(pair.right)});
    // Nothing begins or ends with a jump, which would click. The encoder can't keep the two ends of a loop
    // together, so a loop takes a short breath before its first note.
    const float begin = 0.004f, end = loops ? 0.05f : 0.12f;
    const float length = static_cast<float>(samples.size()) / rate;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float time = static_cast<float>(i) / rate;
        const float level =
            peak / loudest * Smooth((length - time) / end) * (loops ? Smooth(time / begin) : 1);
        samples[i].left *= level;
        samples[i].right *= level;
    }
}

void Recording::Save(const std::string& path, double quality) const {
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 2;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t block = 4096;  // the encoder keeps what it is given at once on its stack
    for (std::size_t at = 0; at < samples.size(); at += block) {
        const auto count = static_cast<sf_count_t>(std::min(block, samples.size() - at));
        // A Pair is two floats in a row, left then right, which is the interleaved order the
        // library takes; it counts in pairs.
        sf_writef_float(file, &samples[at].left, count);
    }
    sf_close(file);
    // The last pages are written on closing, so this can't come earlier.
    ClearSerialNumber(path);
}
