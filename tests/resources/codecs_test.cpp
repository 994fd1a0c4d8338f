/*
 * Packs sample content with three archive codecs and unpacks it again, then feeds the decoders
 * hand-built and damaged streams. Contents come from generators with fixed seeds, so a failure
 * repeats from run to run. The round trips go through one shared check, which tries the codecs one
 * by one and then the general Compress and Decompress pair. Hand-built streams pin the format
 * itself, which round trips cannot do, as an encoder and a decoder that are wrong in the same way
 * still agree.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <random>
#include <utility>

#include "game/resources/codecs/archive_codecs.h"
#include "game/resources/codecs/huffman_tree.h"
#include "game/resources/codecs/lzss.h"

namespace mirelane {
namespace {

Bytes Noise(std::size_t size) {
    std::mt19937 random(5);
    Bytes noise(size);
    std::ranges::generate(noise, std::ref(random));
    return noise;
}

// The last word may overshoot, so the text is cut to size. As the seed is fixed, a shorter text is
// the beginning of a longer one.
Bytes Chatter(std::size_t size) {
    std::mt19937 random(6);
    std::string text;
    while (text.size() < size) text += std::array{"the ", "lane ", "and ", "mire ", "\n"}[random() % 5];
    return {text.begin(), text.begin() + size};
}

/// Byte n occurs as often as the n-th Fibonacci number says: the tree becomes as deep as it can.
Bytes Steep() {
    Bytes steep;
    // The counts run 1, 1, 2, 3, 5 up to 17711 for symbol 21, which makes 46367 bytes in all.
    // Shuffling leaves these counts as they are and breaks up the long runs.
    for (std::size_t symbol = 0, count = 1, next = 1; symbol < 22; ++symbol) {
        steep.insert(steep.end(), count, symbol);
        count = std::exchange(next, count + next);
    }
    std::ranges::shuffle(steep, std::mt19937(7));
    return steep;
}

void ExpectRoundTrips(const Bytes& content) {
    EXPECT_EQ(ArchiveCodecA::Decompress(ArchiveCodecA::Compress(content)), content);
    EXPECT_EQ(ArchiveCodecC::Decompress(ArchiveCodecC::Compress(content)), content);
    // B may decline content, which is no failure here; the general pair below has to cope with
    // that content all the same.
    if (const auto stream = ArchiveCodecB::Compress(content)) {
        EXPECT_EQ(ArchiveCodecB::Decompress(*stream), content);
    }
    EXPECT_EQ(Decompress(Compress(content)), content);
}

TEST(Codecs, GiveBackWhatWasPacked) {
    Bytes rare(200000, 'x');  // counts beyond 16 bits, and one byte that must not be scaled away
    rare[1000] = 'y';
    Bytes every(256);
    std::iota(every.begin(), every.end(), 0);
    const std::pair<const char*, Bytes> contents[] = {
        {"zeros", Bytes(5000)},      {"rare", rare},    {"every", every}, {"noise", Noise(20000)},
        {"chatter", Chatter(50000)}, {"steep", Steep()}};
    for (const auto& [name, content] : contents) {
        SCOPED_TRACE(name);
        ExpectRoundTrips(content);
    }
    const Bytes chatter = Chatter(400);
    // Sizes 0, 3, 6 up to 399 include empty content and let streams end at many different places
    // within a group of items.
    for (std::size_t size = 0; size < chatter.size(); size += 3) {
        SCOPED_TRACE(size);
        ExpectRoundTrips({chatter.begin(), chatter.begin() + size});
    }
}

// Builds a bare header of 32 bytes with the coded length at offset 8 and the content size at 12.
// Both are single bytes here, so they must stay below 256. What the codec reads next is for the
// caller to append.
Bytes Stream(std::uint8_t codec, std::uint8_t codedLength, std::uint8_t contentSize) {
    Bytes stream{'Q', 'M', 'V', codec, 0, 0x10, 0, 0, codedLength, 0, 0, 0, contentSize};
    stream.resize(32);
    return stream;
}

Bytes Of(std::string_view text) { return {text.begin(), text.end()}; }

TEST(CodecA, OrdersEqualWeightsByNumber) {
    Bytes stream = Stream('A', 1, 3);
    stream.resize(32 + 512);
    // The counts follow the header, two bytes for a symbol with the low one first, so the one for
    // 'A' (65) lies at 32 + 130 = 162. The coded bits begin after 512 bytes of them.
    stream[32 + 2 * 'A'] = 2;
    stream[32 + 2 * 'B'] = 1;
    stream.push_back(0b00101100);  // A is 0, B is 10 and the end 11
    EXPECT_EQ(ArchiveCodecA::Decompress(stream), Of("AAB"));
}

// With no byte counted, the decoder meets the end at once, and the two announced bytes stay zero.
TEST(CodecA, ATreeOfTheEndAloneIsEmptyContent) {
    Bytes stream = Stream('A', 4, 2);
    stream.resize(32 + 512 + 4);
    EXPECT_EQ(ArchiveCodecA::Decompress(stream), Bytes(2));
}

TEST(CodecC, ReadsItemsOfEveryKind) {
    using namespace std::string_literals;
    const struct {
        const char* what;
        std::uint8_t codedLength, contentSize;
        // Flag bits are taken from the lowest up: 1 is a plain byte, 0 a repetition of two bytes.
        // In the first case 0x03 announces 'a', 'b' and a repetition. 0xEE and the high half of
        // 0xF3 give position 0xFEE, where 'a' was stored, and the low half gives 3 + 3 = 6 bytes.
        // The copy therefore reads bytes that it has just written itself.
        Bytes items;
        // The s suffix keeps the zeros; a plain literal would end at the first one.
        std::string content;
    } cases[] = {
        {"a repetition that runs into itself", 5, 8, {0x03, 'a', 'b', 0xEE, 0xF3}, "abababab"},
        {"a repetition from before the content", 4, 4, {0x01, 'a', 0x00, 0x00}, "a\0\0\0"s},
        {"an item behind its flags is read beyond the length",
         10,
         9,
         {0xFF, 'a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 1, 'i'},
         "abcdefghi"},
        {"less content than announced", 2, 4, {0x01, 'a'}, "a\0\0\0"s},
    };
    for (const auto& [what, codedLength, contentSize, items, content] : cases) {
        Bytes stream = Stream('C', codedLength, contentSize);
        stream.insert(stream.end(), items.begin(), items.end());
        EXPECT_EQ(ArchiveCodecC::Decompress(stream), Of(content)) << what;
    }
}

TEST(CodecB, LeavesWhatGainsNothingToTheOthers) {
    // Packed repetitions that are themselves as good as random.
    Bytes content(400000);
    // Noise read as packed items unfolds into content full of repetitions, so packing it leads
    // back to something like noise, on which a further stage saves nothing.
    LzssUnpack(Noise(100000), 99000, content);
    EXPECT_EQ(ArchiveCodecB::Compress(content), std::nullopt);
    EXPECT_EQ(Decompress(Compress(content)), content);
}

TEST(Codecs, OtherBytesAreNoStream) {
    const Bytes plain = Chatter(100);
    EXPECT_EQ(Decompress(plain), std::nullopt);
    EXPECT_TRUE(CanStayPlain(plain));
    // With 15 bytes there is too little to tell whether this is a stream, so it is an error
    // instead of the nullopt that longer plain bytes give.
    EXPECT_THROW(Decompress({plain.data(), 15}), FormatError);
    EXPECT_FALSE(CanStayPlain({plain.data(), 15}));
    EXPECT_FALSE(CanStayPlain(Stream('B', 0, 0)));
}

/// None where the stream raises an error of the game's own. The sanitizers watch over the rest.
std::optional<Bytes> Try(const Bytes& stream) {
    // Exceptions of other types pass through and fail the test that called.
    try {
        return Decompress(stream);
    } catch (const Error&) {
        return std::nullopt;
    }
}

TEST(Codecs, DamagedStreamsDoNoHarm) {
    const Bytes content = Chatter(1000);
    for (const Bytes& stream : {ArchiveCodecA::Compress(content), *ArchiveCodecB::Compress(content),
                                ArchiveCodecC::Compress(content)}) {
        for (std::size_t size = 0; size < stream.size(); ++size)
            EXPECT_NE(Try({stream.begin(), stream.begin() + size}), content) << size;
        for (std::size_t at = 0; at < stream.size(); ++at)
            for (const int change : {0x01, 0x80}) {
                Bytes damaged = stream;
                damaged[at] ^= change;
                // A changed bit may well go unnoticed and yield other content. What is checked is
                // that a damaged size does not make the result exceed 1 MiB.
                const auto result = Try(damaged);
                EXPECT_LE(result ? result->size() : 0, std::size_t{1} << 20) << at;
            }
    }
}

TEST(HuffmanTree, ATotalWeighsTheBytesAgainstTheEnd) {
    ByteCounts counts{};
    counts['a'] = counts['b'] = 1;
    const Bytes content{'a', 'b'};
    // 'a' and 'b' have the lowest numbers among three equal weights and are joined first, so they
    // get 10 and 11 and the end gets 0. With a total of 2 the end is joined with 'a' instead: the
    // end is 10, 'a' is 11 and 'b' is 0.
    EXPECT_EQ(HuffmanTree(counts).Encode(content), Bytes{0b10'11'0'000});     // the end is as heavy as they
    EXPECT_EQ(HuffmanTree(counts, 2).Encode(content), Bytes{0b11'0'10'000});  // now it is the lightest
}

TEST(ArchiveCodecs, TellTheirStreamsAndReuseAnOutput) {
    const Bytes stream = ArchiveCodecC::Compress(Bytes{1, 2});
    Bytes output{9, 9, 9};
    EXPECT_FALSE(ArchiveCodecA::IsCompressed(stream));
    // A stream of another codec gives 0 and leaves the output alone. The output grows when it is
    // too small but is not shortened, hence the 9 that remains after two bytes were written.
    EXPECT_EQ(ArchiveCodecB::DecompressInto(stream, output), 0);
    EXPECT_EQ(ArchiveCodecC::DecompressInto(stream, output), 2);
    EXPECT_EQ(output, (Bytes{1, 2, 9}));

    Bytes words = ArchiveCodecA::Compress(Bytes(5, 7));
    EXPECT_EQ(ArchiveCodecA::DecompressInto(words, output), 5);
    EXPECT_EQ(output, Bytes(5, 7));
    words.resize(100);  // in the middle of the counts
    EXPECT_ANY_THROW(ArchiveCodecA::IsCompressed(words));

    Bytes empty = ArchiveCodecC::Compress({});
    empty.resize(16);  // without the spare bytes
    EXPECT_EQ(ArchiveCodecC::Decompress(empty), Bytes());
}

}  // namespace
}  // namespace mirelane
