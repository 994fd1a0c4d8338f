/*
 * Converts a portrait definition from and to its 112 bytes by way of a struct with the file's
 * exact layout, so the order of the fields there is the format.
 */
#include "game/actors/kinds/portrait_definition.h"

#include "engine/base/byte_reader.h"

namespace mirelane {
namespace {

/// As it stands in the file. Nobody uses the spare fields.
struct Layout {
    std::int32_t key, value, eyeFrames, mouthFrames, width, height;
    std::array<std::int32_t, 2> spare24;
    float pivotX;
    std::array<std::int32_t, 7> spare36;
    std::array<PortraitPart, 3> parts;
};
// 24 bytes of integers, 8 spare, 4 for the pivot, 28 spare and 48 for three parts make 112.
static_assert(sizeof(Layout) == PortraitDefinition::size);

}  // namespace

PortraitDefinition PortraitDefinition::Read(std::span<const std::uint8_t> bytes, std::string_view name) {
    const auto l = engine::ByteReader(bytes, name).Read<Layout>();
    return {l.key,    l.value,  l.eyeFrames, l.mouthFrames, l.width,
            l.height, l.pivotX, l.parts[0],  l.parts[1],    l.parts[2]};
}

std::array<std::uint8_t, PortraitDefinition::size> PortraitDefinition::Write() const {
    std::array<std::uint8_t, size> bytes;
    // The spare fields are written as zeros, whatever a file that was read held there.
    engine::StoreLE(
        bytes.data(),
        Layout{key, value, eyeFrames, mouthFrames, width, height, {}, pivotX, {}, {picture, eyes, mouth}});
    return bytes;
}

}  // namespace mirelane
