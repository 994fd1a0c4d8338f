/*
 * Builds the bytes of a whole save file and takes them apart again. Write puts checksums of
 * thumbnail and body in front of the two, and Read recomputes them before it hands anything out.
 * Both go through the fields in the same order, so a field added to one must be added to the
 * other.
 */
#include "game/platform/saves/save_file_header.h"

#include <utility>

#include "engine/base/log.h"
#include "game/foundation/crc32.h"

namespace mirelane {

Bytes Filled(const ByteStreamWriter& writer) {
    Bytes bytes(writer.Written().begin(), writer.Written().end());
    // 33 bytes become 64, while 32 stay as they are.
    bytes.resize(RoundUp(bytes.size(), fileStep));
    return bytes;
}

Bytes SaveFileHeader::Write(std::span<const std::uint8_t> body, std::span<const std::uint8_t> thumbnail) {
    // Only room for the writer, not the place where the thumbnail starts.
    constexpr std::size_t roomForHeader = 144;
    ByteStreamWriter writer(roomForHeader + thumbnail.size() + body.size(), version);
    writer.Value(signature, Crc32::OfBytes(thumbnail), Crc32::OfBytes(body));
    writer.Value(date.year, date.month, date.day, date.hour, date.minute, date.second, date.millisecond);
    writer.WriteInt64(date.Ticks());
    writer.WriteBytes(thumbnail);
    writer.WriteBytes(body);
    status = Good;
    return Filled(writer);
}

bool SaveFileHeader::Read(std::span<const std::uint8_t> file, Bytes& thumbnail, Bytes& body) {
    thumbnail.clear();
    body.clear();
    Bytes readThumbnail, readBody;
    try {
        ByteStreamReader reader(file);
        const auto storedSignature = reader.Read<std::uint32_t>();
        const auto thumbnailSum = reader.Read<std::uint32_t>(), bodySum = reader.Read<std::uint32_t>();
        reader.Read<std::array<std::int32_t, 7>>();  // the ticks say the same
        const auto ticks = reader.Read<std::int64_t>();
        reader.Value(readThumbnail, readBody);
        // This is asked before the checksums, so another version counts as Foreign and not as
        // Damaged. A file that ends too early has already thrown by then.
        if (storedSignature != signature || reader.header != version) {
            status = Foreign;
            return false;
        }
        if (thumbnailSum != Crc32::OfBytes(readThumbnail) || bodySum != Crc32::OfBytes(readBody)) {
            status = Damaged;
            return false;
        }
        date.SetFromTicks(ticks);
    } catch (const Error& error) {
        Log::Info(std::string("a save file can't be read: ") + error.what());
        status = Damaged;
        return false;
    }
    // The caller's buffers are filled only after both checks have passed; on failure they stay
    // empty.
    thumbnail = std::move(readThumbnail);
    body = std::move(readBody);
    status = Good;
    return true;
}

}  // namespace mirelane
