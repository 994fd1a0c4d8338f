/*
 * Builds a sound in memory, a header of 44 bytes and then a sine of 440 Hz, so that a test needs
 * no sound file.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <string_view>
#include <vector>

namespace engine {

/// A WAV file: 16 bits, one channel, a tone.
inline std::vector<std::uint8_t> Tone(int rate, float seconds) {
    const auto count = static_cast<std::uint32_t>(static_cast<float>(rate) * seconds);
    std::vector<std::uint8_t> file;
    const auto text = [&](std::string_view t) {
        for (char c : t) file.push_back(static_cast<std::uint8_t>(c));
    };
    // The lowest byte goes first, as WAV wants it: 16000 in two bytes becomes 80 3E.
    const auto number = [&](std::uint32_t n, int bytes) {
        for (int i = 0; i < bytes; ++i) file.push_back(static_cast<std::uint8_t>(n >> (8 * i)));
    };
    text("RIFF"), number(36 + count * 2, 4), text("WAVE"), text("fmt "), number(16, 4), number(1, 2),
        number(1, 2);
    number(static_cast<std::uint32_t>(rate), 4), number(static_cast<std::uint32_t>(rate) * 2, 4),
        number(2, 2);
    number(16, 2), text("data"), number(count * 2, 4);
    for (std::uint32_t i = 0; i < count; ++i) {
        const float wave =
            std::sin(static_cast<float>(i) * 440 * 2 * std::numbers::pi_v<float> / static_cast<float>(rate));
        // By way of a signed number, since a negative float has no defined conversion to an
        // unsigned one. Thus -16000 becomes 80 C1.
        number(static_cast<std::uint32_t>(static_cast<std::int32_t>(wave * 16000)), 2);
    }
    return file;
}

}  // namespace engine
