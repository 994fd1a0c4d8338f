#pragma once

#include "game/foundation/byte_stream.h"
#include "game/foundation/date_time_value.h"

namespace mirelane {

/// Frames one saved game: signature, version, date and checksums in front of the thumbnail and the state.
struct SaveFileHeader {
    enum Status : std::int32_t { Unused = -1, Good = 0, Damaged = 3, Foreign = 99 };

    std::uint32_t signature = 0x5653514B;  // "KQSV"
    /// To be raised whenever a saved form changes so that older files can't be read any more. Then the player
    /// is told so beforehand; else the story would break off in the middle of a load. A test keeps a file of
    /// this version.
    std::int32_t version = 0x10000;
    DateTimeValue date;  // now, until a file is read
    std::int32_t status = Unused;

    /// The bytes of a whole file; the thumbnail may be empty.
    Bytes Write(std::span<const std::uint8_t> body, std::span<const std::uint8_t> thumbnail);
    /// False, with the reason in `status`, for a file that is damaged or of another kind.
    bool Read(std::span<const std::uint8_t> file, Bytes& thumbnail, Bytes& body);
};

/// Files are written in steps of this many bytes, filled up with zeros.
inline constexpr std::size_t fileStep = 32;
/// What a stream holds, filled up to a whole step.
Bytes Filled(const ByteStreamWriter& writer);

}  // namespace mirelane
