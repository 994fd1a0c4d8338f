#include "game/audio/audio_clip_info.h"

#include "engine/base/byte_reader.h"

namespace mirelane {

AudioClipInfo AudioClipInfo::Parse(std::int32_t id, std::span<const std::uint8_t> data,
                                   std::string_view name) {
    constexpr std::size_t spareBytes = 12;
    ByteReader reader(data, name);
    AudioClipInfo info;
    info.id = id;
    info.speakerKey = reader.Read<std::int32_t>();
    info.values = reader.Read<std::array<std::int32_t, 3>>();
    info.levelRate = reader.Read<std::int32_t>();
    reader.ReadBytes(spareBytes);
    const auto levels = reader.ReadBytes(reader.Remaining());
    info.levels.assign(levels.begin(), levels.end());
    return info;
}

}  // namespace mirelane
