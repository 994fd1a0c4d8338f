#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// Frames a payload: version, kind and checksum in front of it. What is damaged or of another kind gives
/// nothing.
struct SaveDataBlock {
    static constexpr std::size_t HeaderSize = 16;

    std::uint32_t kind = 0x4D44564B;  // "KVDM"
    std::int32_t version = 0x10000;

    Bytes Write(std::span<const std::uint8_t> payload) const;
    Bytes Read(std::span<const std::uint8_t> block) const;

    // The payloads, as their owners stand now.
    Bytes CollectSystemData() const;
    Bytes CollectDisplaySettings() const;

    // These hand what the block holds to its owners; false when it is damaged.
    bool ReadSystemData(std::span<const std::uint8_t> block) const;
    bool ReadDisplaySettings(std::span<const std::uint8_t> block) const;
};

}  // namespace mirelane
