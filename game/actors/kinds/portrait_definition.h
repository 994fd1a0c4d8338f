#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

namespace mirelane {

/// A part of the picture, in pixels from its upper left corner.
struct PortraitPart {
    std::int32_t x = 0, y = 0, width = 0, height = 0;
};

/// What lies beside a portrait's pictures: 112 bytes that tell how its face moves.
struct PortraitDefinition {
    std::int32_t key = -1;   // voices find their speaker by it
    std::int32_t value = 0;  // for scripts to ask for
    std::int32_t eyeFrames = 0, mouthFrames = 0;
    std::int32_t width = 0, height = 0;
    float pivotX = 0;  // where the feet stand, in pixels
    PortraitPart picture, eyes, mouth;

    static constexpr std::size_t size = 112;
    /// Too few bytes raise a FormatError that names them.
    static PortraitDefinition Read(std::span<const std::uint8_t> bytes, std::string_view name);
    std::array<std::uint8_t, size> Write() const;
};

}  // namespace mirelane
