/*
 * Packs bytes into streams of three formats and unpacks them again. All share a header of 16 bytes
 * and 16 spare ones; behind it, codec A has byte counts and code words, C has LZSS data, and B has
 * LZSS data that went through the code words of A. The free functions at the end choose among the
 * codecs: packing keeps the smallest result, unpacking goes by the letters. Bytes of another
 * format give none, while damage that is noticed raises an error.
 */
#include "game/resources/codecs/archive_codecs.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/byte_reader.h"
#include "game/resources/codecs/huffman_tree.h"
#include "game/resources/codecs/lzss.h"

namespace mirelane {
namespace {

using Letters = std::array<char, 4>;
constexpr Letters LettersOf(char codec) { return {'Q', 'M', 'V', codec}; }
constexpr Letters lettersA = LettersOf('A'), lettersB = LettersOf('B'), lettersC = LettersOf('C');

/// What every stream begins with. Sixteen bytes follow that nobody uses.
struct Header {
    static constexpr std::int32_t knownVersion = 0x1000;
    using SpareBytes = std::array<std::uint8_t, 16>;

    // The header is read and written as a whole, so the order and sizes of these fields are the
    // format itself.
    Letters letters;
    std::int32_t version;
    // In codec A the length of the code words without the counts; in B and C the length of the
    // LZSS data, which in B is the length before the code words were made.
    std::int32_t codedLength;
    std::int32_t contentSize;

    bool Is(Letters wanted) const { return letters == wanted && version == knownVersion; }
    // A negative length counts as 0; converted directly it would become a huge unsigned number.
    std::size_t CodedLength() const { return std::max(codedLength, 0); }
};

std::optional<Header> ReadHeader(ByteReader& stream, Letters letters) {
    const auto header = stream.Read<Header>();
    if (!header.Is(letters)) return std::nullopt;
    stream.ReadBytes(
        std::min(sizeof(Header::SpareBytes), stream.Remaining()));  // an empty stream may lack them
    return header;
}

Bytes MakeStream(Letters letters, std::size_t codedLength, std::size_t contentSize, const Bytes& rest) {
    // Checked before the casts below, which would otherwise cut the lengths to 32 bits.
    if (std::max(codedLength, contentSize) > INT32_MAX) throw ArgumentError("too many bytes for one stream");
    Bytes stream;
    AppendLE(stream,
             Header{letters, Header::knownVersion, std::int32_t(codedLength), std::int32_t(contentSize)});
    AppendLE(stream, Header::SpareBytes{});
    stream.insert(stream.end(), rest.begin(), rest.end());
    return stream;
}

/// Zeros, to be overwritten by as much content as the stream really has. A damaged size must not take all the
/// memory: beyond a megabyte it has to be one that the stream can hold.
Bytes MakeRoom(const Header& header, std::size_t most) {
    constexpr std::size_t harmless = 1 << 20;
    // Ten packed bytes may thus announce up to 1048576 bytes without question; 1048577 pass only
    // if `most` is at least that.
    if (header.contentSize < 0 || std::size_t(header.contentSize) > std::max(most, harmless))
        throw FormatError("a packed stream announces " + std::to_string(header.contentSize) + " bytes");
    return Bytes(header.contentSize);
}

// Codecs A and B store how often each byte occurs, then the code words that follow from it.

Bytes PackWords(std::span<const std::uint8_t> content) {
    // The counts are stored because the reader has to build the very same tree from them.
    const ByteCounts counts = CountBytes(content);
    const Bytes words = HuffmanTree(counts).Encode(content);
    Bytes packed;
    AppendLE(packed, counts);
    packed.insert(packed.end(), words.begin(), words.end());
    return packed;
}

HuffmanTree::Decoded UnpackWords(ByteReader& stream, std::size_t length, std::span<std::uint8_t> output) {
    const HuffmanTree tree(stream.Read<ByteCounts>());
    return tree.Decode(stream.ReadBytes(stream.Remaining()), length, output);
}

}  // namespace

// Bytes with the right letters whose counts are cut off raise an error here rather than answer
// false.
template <class Codec, char letter>
bool ArchiveCodec<Codec, letter>::IsCompressed(std::span<const std::uint8_t> stream) {
    ByteReader reader(stream, "packed stream");
    if (!ReadHeader(reader, LettersOf(letter))) return false;
    if (LettersOf(letter) != lettersC) reader.Read<ByteCounts>();  // they belong to the header
    return true;
}

template <class Codec, char letter>
std::int32_t ArchiveCodec<Codec, letter>::GetSize(std::span<const std::uint8_t> stream) {
    return IsCompressed(stream) ? LoadLE<Header>(stream.data()).contentSize : 0;
}

template <class Codec, char letter>
std::int32_t ArchiveCodec<Codec, letter>::DecompressInto(std::span<const std::uint8_t> stream,
                                                         Bytes& output) {
    // Bytes of another format become empty content: `output` stays as it was and the answer is 0.
    // Ten bytes unpacked into an output of 16 leave its last six untouched.
    Bytes content = Codec::Decompress(stream).value_or(Bytes());
    if (content.size() > output.size())
        output = std::move(content);
    else
        std::ranges::copy(content, output.begin());
    return GetSize(stream);
}

// The members are defined in this file, so other files can link to them only for the codecs
// instantiated here.
template struct ArchiveCodec<ArchiveCodecA, 'A'>;
template struct ArchiveCodec<ArchiveCodecB, 'B'>;
template struct ArchiveCodec<ArchiveCodecC, 'C'>;

std::optional<Bytes> ArchiveCodecA::Decompress(std::span<const std::uint8_t> stream) {
    ByteReader reader(stream, "codec A");
    const auto header = ReadHeader(reader, lettersA);
    if (!header) return std::nullopt;
    Bytes content = MakeRoom(*header, HuffmanTree::MostContent(reader.Remaining()));
    // `ended` is false when the output was full before the end symbol came.
    if (!UnpackWords(reader, header->CodedLength(), content).ended)
        reader.Fail("more content than announced");
    return content;
}

Bytes ArchiveCodecA::Compress(std::span<const std::uint8_t> content) {
    const Bytes words = PackWords(content);
    return MakeStream(lettersA, words.size() - sizeof(ByteCounts), content.size(), words);
}

std::optional<Bytes> ArchiveCodecB::Decompress(std::span<const std::uint8_t> stream) {
    ByteReader reader(stream, "codec B");
    const auto header = ReadHeader(reader, lettersB);
    if (!header) return std::nullopt;
    // The last item may reach beyond the announced length.
    Bytes packed(std::min(header->CodedLength() + 2, HuffmanTree::MostContent(reader.Remaining())));
    // Cut to what was really decoded, so that the LZSS step sees no zeros from the spare room.
    packed.resize(UnpackWords(reader, header->CodedLength(), packed).size);
    Bytes content = MakeRoom(*header, LzssMostContent(packed.size()));
    LzssUnpack(packed, header->CodedLength(), content);
    return content;
}

std::optional<Bytes> ArchiveCodecB::Compress(std::span<const std::uint8_t> content) {
    const Bytes packed = LzssPack(content);
    const Bytes words = PackWords(packed);
    // The header holds the LZSS length, and unpacking reads no more code word bytes than that.
    // With 100 bytes of LZSS data, 101 bytes of code words would lose their last one.
    if (words.size() - sizeof(ByteCounts) > packed.size()) return std::nullopt;
    return MakeStream(lettersB, packed.size(), content.size(), words);
}

std::optional<Bytes> ArchiveCodecC::Decompress(std::span<const std::uint8_t> stream) {
    ByteReader reader(stream, "codec C");
    const auto header = ReadHeader(reader, lettersC);
    if (!header) return std::nullopt;
    const auto packed = reader.ReadBytes(reader.Remaining());
    Bytes content = MakeRoom(*header, LzssMostContent(packed.size()));
    if (!content.empty()) LzssUnpack(packed, header->CodedLength(), content);
    return content;
}

Bytes ArchiveCodecC::Compress(std::span<const std::uint8_t> content) {
    const Bytes packed = LzssPack(content);
    return MakeStream(lettersC, packed.size(), content.size(), packed);
}

std::optional<Bytes> Decompress(std::span<const std::uint8_t> stream) {
    // The codecs' letters differ, so at most one of them accepts a stream and the order doesn't
    // change the result.
    for (const auto decompress :
         {ArchiveCodecA::Decompress, ArchiveCodecC::Decompress, ArchiveCodecB::Decompress})
        if (auto content = decompress(stream)) return content;
    return std::nullopt;
}

bool CanStayPlain(std::span<const std::uint8_t> content) {
    // Decompress raises an error for less than a header, so even 15 harmless bytes have to be
    // packed.
    if (content.size() < sizeof(Header)) return false;
    const auto header = LoadLE<Header>(content.data());
    return !header.Is(lettersA) && !header.Is(lettersB) && !header.Is(lettersC);
}

Bytes Compress(std::span<const std::uint8_t> content) {
    Bytes best = ArchiveCodecC::Compress(content);
    // Compared with `<`, so a tie keeps the earlier choice: C before A, and either before B.
    if (Bytes a = ArchiveCodecA::Compress(content); a.size() < best.size()) best = std::move(a);
    if (auto b = ArchiveCodecB::Compress(content); b && b->size() < best.size()) best = std::move(*b);
    return best;
}

}  // namespace mirelane
