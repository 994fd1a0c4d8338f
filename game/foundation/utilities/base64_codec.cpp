/*
 * Turns what a writer callback puts on a stream into Base64 text, and feeds such text back to a
 * reader callback. Both directions collect bits in a small buffer, new ones entering at the low
 * end, and go through a byte vector. The reader runs only after the whole text has been decoded.
 */
#include "game/foundation/utilities/base64_codec.h"

#include <algorithm>
#include <sstream>

#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::vector<std::uint8_t> Base64Codec::WriteToBytes(const Writer& write) {
    std::ostringstream stream;
    write(stream);
    return {stream.view().begin(), stream.view().end()};
}

void Base64Codec::ReadFromBytes(std::span<const std::uint8_t> bytes, const Reader& read) {
    std::istringstream stream(std::string(bytes.begin(), bytes.end()));
    read(stream);
}

std::string Base64Codec::ToBase64(const Writer& write) {
    std::string text;
    std::uint32_t pending = 0;
    int bits = 0;
    // Takes the oldest six waiting bits. Those already written stay above them in pending, and the
    // mask cuts them off.
    const auto put = [&] { text += letters[pending >> (bits -= 6) & 63]; };
    for (std::uint8_t byte : WriteToBytes(write)) {
        pending = pending << 8 | byte;
        for (bits += 8; bits >= 6;) put();
    }
    // Zeros fill up the last letter: the single byte 77 gives T and leaves the bits 01, which
    // become 010000, or Q, and the text ends as TQ==.
    if (bits > 0) {
        pending <<= 6 - bits;
        bits = 6;
        put();
    }
    text.append(RoundUp<std::size_t>(text.size(), 4) - text.size(), '=');
    return text;
}

void Base64Codec::FromBase64(std::string_view text, const Reader& read) {
    std::string packed(text);
    std::erase_if(packed, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    // Without padding, find gives npos and min turns it into the full length.
    const std::size_t end = std::min(packed.find('='), packed.size());
    const bool complete = packed.size() % 4 == 0 && packed.size() - end <= 2 &&
                          packed.find_first_not_of('=', end) == packed.npos;
    if (!complete) throw FormatError("not a Base64 text: its length");

    std::vector<std::uint8_t> bytes;
    std::uint32_t pending = 0;
    int bits = 0;
    for (char c : packed.substr(0, end)) {
        const auto value = letters.find(c);
        if (value == letters.npos) throw FormatError("not a Base64 text: '" + std::string(1, c) + "'");
        pending = pending << 6 | static_cast<std::uint32_t>(value);
        bits += 6;
        // Bits left over at the end are dropped: TQ== brings 12 bits, so one byte and 4 unused.
        if (bits >= 8) bytes.push_back(static_cast<std::uint8_t>(pending >> (bits -= 8)));
    }
    ReadFromBytes(bytes, read);
}

}  // namespace mirelane
