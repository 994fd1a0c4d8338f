#pragma once

#include <optional>
#include <span>

#include "game/foundation/byte_stream.h"

namespace mirelane {

// Three ways to pack bytes. Each unpacks only its own streams and gives none for other bytes. Fewer than 16
// bytes, a header cut off and content that does not come out right raise an error.

/// What they have in common. A stream begins with "QMV" and its codec's letter.
template <class Codec, char letter>
struct ArchiveCodec {
    static bool IsCompressed(std::span<const std::uint8_t> stream);
    /// The size of the content; 0 for other bytes.
    static std::int32_t GetSize(std::span<const std::uint8_t> stream);
    /// Unpacks to the front of `output`, which grows where it must. Answers the size.
    static std::int32_t DecompressInto(std::span<const std::uint8_t> stream, Bytes& output);
};

/// A code word for each byte: the more often it occurs, the shorter.
struct ArchiveCodecA : ArchiveCodec<ArchiveCodecA, 'A'> {
    static std::optional<Bytes> Decompress(std::span<const std::uint8_t> stream);
    static Bytes Compress(std::span<const std::uint8_t> content);
};

/// Codec C, and its stream packed once more like content of codec A.
struct ArchiveCodecB : ArchiveCodec<ArchiveCodecB, 'B'> {
    static std::optional<Bytes> Decompress(std::span<const std::uint8_t> stream);
    /// None for content that gains nothing by the second step: the format has no room for it.
    static std::optional<Bytes> Compress(std::span<const std::uint8_t> content);
};

/// Bytes that stood there shortly before are named by place and length. The fastest to unpack.
struct ArchiveCodecC : ArchiveCodec<ArchiveCodecC, 'C'> {
    static std::optional<Bytes> Decompress(std::span<const std::uint8_t> stream);
    static Bytes Compress(std::span<const std::uint8_t> content);
};

/// Whichever codec it was; none for bytes that no codec packed.
std::optional<Bytes> Decompress(std::span<const std::uint8_t> stream);
/// Whether `content` can be kept as it is: Decompress then answers none, where it would take other bytes for
/// a stream or raise an error.
bool CanStayPlain(std::span<const std::uint8_t> content);
/// Packs with the codec that makes the fewest bytes of the content.
Bytes Compress(std::span<const std::uint8_t> content);

}  // namespace mirelane
