#pragma once

#include <array>
#include <span>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// How often each byte occurs. A stream carries it, so that its reader grows the writer's tree.
using ByteCounts = std::array<std::uint16_t, 256>;

/// Counts that leave 16 bits are scaled down; a byte that occurs never comes out as 0.
ByteCounts CountBytes(std::span<const std::uint8_t> content);

/// Code words for the bytes that occur and for the end: the rarer, the longer.
class HuffmanTree {
public:
    /// With a `total` above 0 each byte weighs its share of that, in 65536ths. No stream tells of a total, so
    /// the codecs give none.
    explicit HuffmanTree(const ByteCounts& counts, std::int64_t total = 0) {
        BuildLeaves(counts);
        BuildTree(total);
    }

    /// The code words of all bytes, then that of the end.
    Bytes Encode(std::span<const std::uint8_t> content) const;

    /// No stream of this many bytes holds more: each byte takes a bit at least.
    static constexpr std::size_t MostContent(std::size_t length) { return length * 8; }

    struct Decoded {
        std::size_t size;
        bool ended;  ///< Otherwise there is more than `output` takes.
    };
    /// Bits beyond `length` bytes read as 0. An IndexError tells that `stream` ends before `length` and the
    /// code words go on.
    Decoded Decode(std::span<const std::uint8_t> stream, std::size_t length,
                   std::span<std::uint8_t> output) const;

private:
    static constexpr std::size_t endSymbol = 256;
    static constexpr std::size_t leafCount = 257;

    struct Node {
        std::int64_t weight = 0;
        std::uint16_t left = 0, right = 0;
        int codeLength = 0;
        std::uint64_t code = 0;  ///< The way from the root, its last step lowest: 0 for left, 1 for right.
    };
    struct Glance;

    void BuildLeaves(const ByteCounts& counts);
    void BuildTree(std::int64_t total);
    std::vector<Glance> Glances() const;

    // A leaf has its symbol's number; the other nodes follow in the order in which they grew.
    std::array<Node, 2 * leafCount - 1> nodes;
    std::size_t root = endSymbol;
};

}  // namespace mirelane
