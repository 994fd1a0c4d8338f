#pragma once

#include <array>

#include "engine/base/math.h"
#include "game/foundation/prelude.h"

/// A colour's fields by number, as scripts, animation slots and saves count them.
namespace mirelane::ColourChannel {

inline constexpr int alpha = 3;
/// No field of the colour: the factor that views and actors keep beside its alpha.
inline constexpr int opacity = 4;

/// The field of that number: red, green, blue or alpha. Any other number is an index error.
inline float& Of(Color& colour, int channel) {
    static constexpr std::array fields{&Color::r, &Color::g, &Color::b, &Color::a};
    return colour.*At(fields, channel);
}

/// The same, with the opacity as a fifth.
inline float& Of(Color& colour, float& itsOpacity, int channel) {
    return channel == opacity ? itsOpacity : Of(colour, channel);
}

}  // namespace mirelane::ColourChannel
