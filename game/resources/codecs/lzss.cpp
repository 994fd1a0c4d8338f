#include "game/resources/codecs/lzss.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

namespace mirelane {
namespace {

constexpr std::size_t window = 4096;
constexpr std::size_t shortest = 3, longest = 18;
// A repetition names its source by a place in a ring of `window` bytes, which the content enters here.
constexpr std::size_t firstPlace = window - longest;

constexpr std::size_t PlaceOf(std::size_t position) { return (firstPlace + position) % window; }

/// Bytes to repeat: how far back they begin, and how many.
struct Match {
    std::size_t distance, length;

    static Match Read(std::uint8_t low, std::uint8_t high, std::size_t position) {
        const std::size_t place = low | (high & 0xF0u) << 4;
        return {(PlaceOf(position) - place - 1) % window + 1, (high & 0x0Fu) + shortest};
    }
    void Write(Bytes& stream, std::size_t position) const {
        const std::size_t place = PlaceOf(position - distance);
        stream.push_back(place & 0xFF);
        stream.push_back((place >> 4 & 0xF0) | (length - shortest));
    }
};

/// Finds earlier bytes like those ahead. Positions whose next three bytes share a hash form a chain, latest
/// first.
class MatchFinder {
public:
    explicit MatchFinder(std::span<const std::uint8_t> content) : content(content) {}

    Match Longest(std::size_t position) const {
        Match best{0, 0};
        const std::size_t most = std::min(longest, content.size() - position);
        if (most < shortest) return best;
        const auto ahead = content.subspan(position, most);
        std::size_t from = latest[Hash(position)];
        for (int tries = 0; tries < patience && from != none && position - from <= window; ++tries) {
            const std::size_t length =
                std::ranges::mismatch(ahead, content.subspan(from)).in1 - ahead.begin();
            if (length > best.length) best = {position - from, length};
            if (length == most) break;
            from = earlier[from % window];
        }
        return best;
    }

    void Add(std::size_t position) {
        if (position + shortest > content.size()) return;
        earlier[position % window] = std::exchange(latest[Hash(position)], position);
    }

private:
    static constexpr int patience = 512;
    static constexpr int hashBits = 14;
    static constexpr std::size_t none = SIZE_MAX;

    std::size_t Hash(std::size_t i) const {
        const std::uint32_t three = content[i] | content[i + 1] << 8 | content[i + 2] << 16;
        return three * 0x9E3779B1u >> (32 - hashBits);
    }

    std::span<const std::uint8_t> content;
    std::vector<std::size_t> latest = std::vector<std::size_t>(1 << hashBits, none);
    std::array<std::size_t, window> earlier;
};

/// Byte by byte, since a repetition may run into itself or begin before the content.
void Repeat(std::span<std::uint8_t> output, std::size_t position, Match match) {
    for (const std::size_t end = position + match.length; position < end; ++position)
        output[position] = match.distance > position ? 0 : output[position - match.distance];
}

}  // namespace

Bytes LzssPack(std::span<const std::uint8_t> content) {
    Bytes stream;
    MatchFinder finder(content);
    std::size_t flags = 0;
    for (std::size_t position = 0, item = 0; position < content.size(); ++item) {
        if (item % 8 == 0) {
            flags = stream.size();
            stream.push_back(0);
        }
        const Match match = finder.Longest(position);
        std::size_t step = 1;
        if (match.length >= shortest) {
            match.Write(stream, position);
            step = match.length;
        } else {
            stream[flags] |= 1 << item % 8;
            stream.push_back(content[position]);
        }
        for (; step > 0; --step) finder.Add(position++);
    }
    return stream;
}

void LzssUnpack(std::span<const std::uint8_t> stream, std::size_t length, std::span<std::uint8_t> output) {
    std::size_t in = 0, out = 0;
    while (in < length) {
        unsigned flags = At(stream, in++);
        // With room for eight items at their longest, each item is the same wide copy and only the steps
        // differ: no jump for the processor to guess wrong.
        if (in + 16 + longest <= std::min(length, stream.size()) && out + 8 * longest <= output.size()) {
            for (int item = 0; item < 8; ++item, flags >>= 1) {
                const bool literal = flags & 1;
                const Match match = Match::Read(stream[in], stream[in + 1], out);
                if (!literal && (match.distance < longest || match.distance > out))
                    Repeat(output, out, match);
                else
                    std::memcpy(&output[out], literal ? &stream[in] : &output[out - match.distance], longest);
                in += literal ? 1 : 2;
                out += literal ? 1 : match.length;
            }
            continue;
        }
        // The length is tested before each item but the first: an item always follows its flags.
        for (int item = 0; item < 8 && (item == 0 || in < length); ++item, flags >>= 1) {
            if (flags & 1) {
                At(output, out++) = At(stream, in++);
            } else {
                const Match match = Match::Read(At(stream, in), At(stream, in + 1), out);
                if (match.length > output.size() - out) ThrowIndex(out + match.length, output.size());
                Repeat(output, out, match);
                in += 2;
                out += match.length;
            }
        }
    }
    std::fill(output.begin() + out, output.end(), 0);
}

}  // namespace mirelane
