#include "engine/sound/audio_filters.h"

#include <algorithm>
#include <cmath>

#include "engine/base/errors.h"

namespace engine {
namespace {

constexpr float silence = 0.0001f;  // of the loudest that there can be

// 30 to 58 milliseconds, without a common divisor, so that the echoes never fall together.
constexpr std::array<std::size_t, 8> delayLengths{1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797};

}  // namespace

const std::array<AudioReverbFilter::Room, 4> AudioReverbFilter::rooms{
    {{}, {0.2f, 0.55f, 0.5f}, {0.17f, 0.8f, 0.65f}, {0.15f, 0.9f, 0.8f}}};

bool AudioReverbFilter::IsRinging() const { return room.level > 0 && quietFor < delayLengths.back(); }

void AudioReverbFilter::Process(std::span<float> pairs, ReverbPreset preset) {
    const Room& target = At(rooms, static_cast<int>(preset));
    if (target.level == 0 && room.level == 0) return;
    if (delays.front().samples.empty())
        for (std::size_t i = 0; i < delays.size(); ++i) delays[i].samples.resize(delayLengths[i]);

    const float part = 2 / static_cast<float>(pairs.size());
    const Room step{(target.level - room.level) * part, (target.feedback - room.feedback) * part,
                    (target.brightness - room.brightness) * part};
    for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
        room.level += step.level;
        room.feedback += step.feedback;
        room.brightness += step.brightness;

        std::array<float, 8> echoes;
        float sum = 0;
        for (std::size_t d = 0; d < delays.size(); ++d) sum += echoes[d] = delays[d].samples[delays[d].place];
        // Every delay hears all the others. A quarter of the sum is what neither adds to the whole nor takes
        // from it.
        for (std::size_t d = 0; d < delays.size(); ++d) {
            Delay& delay = delays[d];
            delay.dulled += (echoes[d] - sum / 4 - delay.dulled) * room.brightness;
            delay.samples[delay.place] = pairs[i + d % 2] + delay.dulled * room.feedback;
            if (++delay.place == delay.samples.size()) delay.place = 0;
        }
        const float left = (echoes[0] - echoes[2] + echoes[4] - echoes[6]) * room.level;
        const float right = (echoes[1] - echoes[3] + echoes[5] - echoes[7]) * room.level;
        pairs[i] += left;
        pairs[i + 1] += right;
        const bool isHeard = std::max(std::abs(pairs[i]), std::abs(pairs[i + 1])) > silence;
        quietFor = isHeard ? 0 : quietFor + 1;
    }
    room = target;
    if (target.level == 0) *this = {};  // no old echoes when it is switched on again
}

void AudioLowPassFilter::Process(std::span<float> pairs, bool on) {
    constexpr float dull = 0.1f;  // above some 800 hertz, ever less comes through
    const float target = on ? dull : 1;
    if (!on && openness == 1) return;
    const float step = (target - openness) * 2 / static_cast<float>(pairs.size());
    for (std::size_t i = 0; i < pairs.size(); ++i) {
        const std::size_t side = i % 2;
        if (side == 0) openness += step;
        once[side] += (pairs[i] - once[side]) * openness;
        twice[side] += (once[side] - twice[side]) * openness;
        pairs[i] = twice[side];
    }
    openness = target;
}

}  // namespace engine
