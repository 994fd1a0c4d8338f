/*
 * Builds a tree of code words from byte counts, and uses it to turn bytes into bits and back. An
 * extra leaf, `endSymbol`, closes each stream. BuildLeaves sets the weights, and BuildTree scales
 * and joins them and hands out the codes that Encode writes and Decode reads. Decode takes several
 * short words at a glance from a table and walks the tree bit by bit for the rest. Packing and
 * unpacking must arrive at the same tree, so a change to the rounding or the order of equal
 * weights makes existing streams unreadable.
 */
#include "game/resources/codecs/huffman_tree.h"

#include <algorithm>
#include <cstring>
#include <utility>
#include <vector>

namespace mirelane {
namespace {

/// Takes bits from the highest down; zeros follow the last byte.
class BitReader {
public:
    explicit BitReader(std::span<const std::uint8_t> bytes) : bytes(bytes) {}

    /// Afterwards 56 bits or more can be taken.
    void Refill() {
        if (next + 8 <= bytes.size()) {
            std::uint64_t word;
            std::memcpy(&word, &bytes[next], 8);
            // `ahead` keeps its bits at the top. Bits that land below the `count` valid ones are
            // the true next bits, so the next refill ORs the same values over them. With 10 bits
            // left, `next` moves on by 6 bytes and `count` becomes 58.
            ahead |= __builtin_bswap64(word) >> count;
            next += (63 - count) / 8;
            count |= 56;
            return;
        }
        // `next` runs on past the end here, which lets BitsTaken show that more was taken than the
        // stream had.
        for (; count <= 56; count += 8, ++next)
            ahead |= std::uint64_t{next < bytes.size() ? bytes[next] : std::uint8_t{0}} << (56 - count);
    }
    std::size_t Peek(int bits) const { return ahead >> (64 - bits); }
    void Skip(int bits) {
        ahead <<= bits;
        count -= bits;
    }
    std::size_t BitsTaken() const { return next * 8 - count; }

private:
    std::span<const std::uint8_t> bytes;
    std::size_t next = 0;
    std::uint64_t ahead = 0;
    int count = 0;
};

// Five glances of 11 bits need 55, within the 56 that a refill guarantees. A larger value breaks
// that.
constexpr int glanceBits = 11;

}  // namespace

ByteCounts CountBytes(std::span<const std::uint8_t> content) {
    std::array<std::uint64_t, 256> exact{};
    for (std::uint8_t byte : content) ++exact[byte];

    constexpr std::uint64_t limit = 0xFFFF;
    const std::uint64_t most = std::max(*std::ranges::max_element(exact), limit);
    ByteCounts counts;
    // Up to 65535 the counts stay exact. Above, they shrink in proportion but round up: with a
    // highest count of 131070, a byte that occurs once still gets 1. At 0 it would have no leaf
    // and no code word.
    std::ranges::transform(exact, counts.begin(),
                           [&](auto count) { return (count * limit + most - 1) / most; });
    return counts;
}

void HuffmanTree::BuildLeaves(const ByteCounts& counts) {
    for (std::size_t symbol = 0; symbol < counts.size(); ++symbol) nodes[symbol].weight = counts[symbol];
    nodes[endSymbol].weight = 1;
}

void HuffmanTree::BuildTree(std::int64_t total) {
    constexpr float whole = 65536;
    std::vector<std::size_t> leaves;
    for (std::size_t symbol = 0; symbol < leafCount; ++symbol) {
        std::int64_t& weight = nodes[symbol].weight;
        if (weight == 0) continue;
        // A weight of 3 out of a total of 4 becomes 49152. At least 1 remains, and the end symbol
        // keeps its 1.
        if (total > 0 && symbol != endSymbol)
            weight =
                std::max<std::int64_t>(1, static_cast<float>(weight) / static_cast<float>(total) * whole);
        leaves.push_back(symbol);
    }
    // The node's number settles equal weights, so the same counts give the same tree each time.
    const auto rank = [this](std::size_t node) { return std::pair(nodes[node].weight, node); };
    std::ranges::sort(leaves, {}, rank);

    // Again and again the two lightest nodes become one. What grows gets ever heavier, so it lies sorted too.
    std::size_t nextLeaf = 0, nextGrown = leafCount;
    for (std::size_t parent = leafCount; parent < leafCount + leaves.size() - 1; ++parent) {
        const auto lightest = [&] {
            // Leaves have lower numbers than grown nodes and win ties. With weights x 1, end 1 and
            // y 2, x and end join first; then y goes left of that pair, which gives y = 0, x = 10,
            // end = 11.
            const bool leaf =
                nextGrown == parent || (nextLeaf < leaves.size() && rank(leaves[nextLeaf]) < rank(nextGrown));
            return leaf ? leaves[nextLeaf++] : nextGrown++;
        };
        const std::size_t left = lightest(), right = lightest();
        nodes[parent].weight = nodes[left].weight + nodes[right].weight;
        nodes[parent].left = left;
        nodes[parent].right = right;
        root = parent;
    }

    // Parents have higher numbers than their children, so going down from the root finds each
    // parent's code finished.
    for (std::size_t i = root; i >= leafCount; --i) {
        const Node& parent = nodes[i];
        for (std::uint64_t bit : {0, 1}) {
            Node& child = nodes[bit ? parent.right : parent.left];
            child.code = parent.code << 1 | bit;
            child.codeLength = parent.codeLength + 1;
        }
    }
}

Bytes HuffmanTree::Encode(std::span<const std::uint8_t> content) const {
    Bytes stream;
    std::uint64_t pending = 0;
    int count = 0;
    const auto put = [&](const Node& leaf) {
        // Bits already written stay in `pending` and drift out at the top; just the lowest `count`
        // matter.
        pending = pending << leaf.codeLength | leaf.code;
        for (count += leaf.codeLength; count >= 8; count -= 8)
            stream.push_back(pending >> (count - 8) & 0xFF);
    };
    for (std::uint8_t byte : content) put(nodes[byte]);
    put(nodes[endSymbol]);
    // Fills the last byte with zeros. With the codes y = 0, x = 10, end = 11, the content "yyx"
    // gives 001011, stored as 0x2C.
    if (count > 0) stream.push_back(pending << (8 - count) & 0xFF);
    return stream;
}

/// What the next bits begin with: up to four bytes at once, or none where a long code word or the end comes
/// first.
struct HuffmanTree::Glance {
    std::array<std::uint8_t, 4> bytes{};
    std::uint8_t count = 0;
    std::uint8_t bits = 0;
};

std::vector<HuffmanTree::Glance> HuffmanTree::Glances() const {
    constexpr std::size_t all = 1 << glanceBits;
    std::array<std::uint16_t, all> first;
    // `endSymbol` marks entries where no short code word of a byte begins; the end's own word is
    // among them.
    first.fill(endSymbol);
    for (std::uint16_t symbol = 0; symbol < endSymbol; ++symbol) {
        const Node& leaf = nodes[symbol];
        if (leaf.codeLength == 0 || leaf.codeLength > glanceBits) continue;
        const int open = glanceBits - leaf.codeLength;
        // Every index that begins with the word gets its symbol: the word 101 leaves 8 bits open
        // and fills the entries 1280 to 1535.
        std::fill_n(&first[leaf.code << open], std::size_t{1} << open, symbol);
    }

    std::vector<Glance> glances(all);
    for (std::size_t bits = 0; bits < all; ++bits) {
        Glance& glance = glances[bits];
        while (glance.count < glance.bytes.size()) {
            const std::uint16_t symbol = first[bits << glance.bits & (all - 1)];
            // The shift above brought in zeros for bits that aren't known yet. A word that needs
            // any of them goes beyond `glanceBits` and is refused.
            if (symbol == endSymbol || glance.bits + nodes[symbol].codeLength > glanceBits) break;
            glance.bytes[glance.count++] = symbol;
            glance.bits += nodes[symbol].codeLength;
        }
    }
    return glances;
}

HuffmanTree::Decoded HuffmanTree::Decode(std::span<const std::uint8_t> stream, std::size_t length,
                                         std::span<std::uint8_t> output) const {
    const std::size_t present = std::min(length, stream.size());
    const std::vector<Glance> glances = Glances();
    BitReader bits(stream.first(present));
    std::size_t size = 0;

    // Five glances use up what one refill brings.
    const auto glanceFiveTimes = [&] {
        for (int i = 0; i < 5; ++i) {
            const Glance& glance = glances[bits.Peek(glanceBits)];
            if (glance.count == 0) return false;
            // Copies four bytes even if fewer count; the next ones overwrite the surplus. Hence
            // the 20 bytes of room that the loop below asks for.
            std::memcpy(&output[size], glance.bytes.data(), glance.bytes.size());
            size += glance.count;
            bits.Skip(glance.bits);
        }
        return true;
    };
    const auto takeSymbol = [&] {
        std::size_t node = root;
        for (; node >= leafCount; bits.Skip(1)) node = bits.Peek(1) ? nodes[node].right : nodes[node].left;
        return node;
    };

    for (;;) {
        bits.Refill();
        if (output.size() - size >= 5 * sizeof(Glance::bytes)) {
            if (glanceFiveTimes()) continue;
            // Up to four glances may have succeeded before the one that failed, and their 44 bits
            // are gone.
            bits.Refill();
        }
        const std::size_t symbol = takeSymbol();
        // The zeros behind the stream may decode as bytes too, so a full output also ends the
        // loop. The symbol in hand is then dropped, and `ended` tells the caller.
        if (symbol == endSymbol || size == output.size()) {
            // Raised when bits were used that a stream shorter than `length` didn't have.
            if (bits.BitsTaken() > present * 8 && present < length) ThrowIndex(present, present);
            return {size, symbol == endSymbol};
        }
        output[size++] = symbol;
    }
}

}  // namespace mirelane
