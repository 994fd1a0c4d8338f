/*
 * Sizes, copies and stores flags packed 32 to a word. The writer puts the flag count before the
 * words, and the reader relies on that order.
 */
#include "game/foundation/variables/flag_set.h"

#include <algorithm>

#include "game/foundation/byte_stream.h"

namespace mirelane {

void FlagSet::Allocate(int bitCount) {
    count = bitCount;
    // Rounds up, so 33 flags take two words. Even 0 flags get one word, unlike a default-made set.
    words.assign(static_cast<std::size_t>(std::max(1, bitCount / 32 + (bitCount % 32 > 0))), 0);
}

void FlagSet::CopyWords(std::span<const std::uint32_t> source) {
    std::ranges::copy(source.first(std::min(source.size(), words.size())), words.begin());
}

void FlagSet::Serialise(ByteStreamWriter& writer) { writer.Value(count, words); }

void FlagSet::Serialise(ByteStreamReader& reader) {
    std::int32_t storedBits, storedWords;
    reader.ReadInt32(storedBits);
    reader.ReadCount(storedWords, sizeof(std::uint32_t));
    // A count of 40 with one stored word is cut to 32.
    const std::int64_t bits = std::min<std::int64_t>(storedBits, std::int64_t{storedWords} * 32);
    if (bits > count) Allocate(static_cast<int>(bits));
    for (std::size_t i = 0; i < static_cast<std::size_t>(storedWords); ++i) {
        // Surplus words are read too, so the stream ends up behind the set.
        const auto word = reader.Read<std::uint32_t>();
        if (i < words.size()) words[i] = word;
    }
}

}  // namespace mirelane
