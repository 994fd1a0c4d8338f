/*
 * Splits the data of a voice into its header and the levels behind it.
 */
#include "game/audio/audio_clip_info.h"

#include "engine/base/byte_reader.h"

namespace mirelane {

AudioClipHeader AudioClipHeader::Parse(std::span<const std::uint8_t> data, std::string_view name) {
    // The header is read as one block, so its size must match the stored form.
    static_assert(sizeof(AudioClipHeader) == 20);
    return ByteReader(data, name).Read<AudioClipHeader>();
}

AudioClipInfo AudioClipInfo::Parse(std::int32_t id, std::span<const std::uint8_t> data,
                                   std::string_view name) {
    // The header fills 20 of these; the other 12 are skipped.
    constexpr std::size_t headerWithSpareBytes = 32;
    ByteReader reader(data, name);
    const auto header = AudioClipHeader::Parse(reader.ReadBytes(headerWithSpareBytes), name);
    const auto levels = reader.ReadBytes(reader.Remaining());
    return {header, id, Bytes(levels.begin(), levels.end())};
}

}  // namespace mirelane
