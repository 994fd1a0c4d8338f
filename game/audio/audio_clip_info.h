#pragma once

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// The first 20 bytes of a voice's data.
struct AudioClipHeader {
    // Nobody uses the numbers in the middle.
    std::int32_t speakerKey = -1;
    std::array<std::int32_t, 3> values{};
    std::int32_t levelRate = 0;  // sixtieths of a second for each level

    /// Fewer bytes raise a FormatError that names the data.
    static AudioClipHeader Parse(std::span<const std::uint8_t> data, std::string_view name);
};

/// What lies beside a voice in its bundle, so that mouths can follow it: 32 bytes of header, and behind them
/// a level for each moment.
struct AudioClipInfo : AudioClipHeader {
    std::int32_t id = -1;  // the channel that the voice plays on
    Bytes levels;

    void Reset() { id = -1; }
    void ReleasePayload() { levels = Bytes(); }

    /// Fewer bytes than the header has raise a FormatError that names the data.
    static AudioClipInfo Parse(std::int32_t id, std::span<const std::uint8_t> data, std::string_view name);
};

}  // namespace mirelane
