/*
 * Seeded generators make three contents of contentSize bytes, which Content keeps for the whole
 * run so that zlib and the codecs work on equal terms. Zlib and Unpack pack the content picked by
 * their range argument before any timing, then hand the stream and an unpacking function to
 * Measure, which checks one round trip and times the rest. The last benchmark stands apart and
 * times the building of an ArchiveTable from ready bytes.
 */
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <cmath>
#include <random>
#include <sstream>
#include <string>

#include "game/resources/archives/archive_writer.h"
#include "game/resources/codecs/archive_codecs.h"

// How fast each codec unpacks a megabyte of what archives hold, beside zlib on the same bytes. The label is
// the packed size in hundredths of the content.
namespace mirelane {
namespace {

constexpr std::size_t contentSize = 1 << 20;
using Random = std::mt19937;

// The generators stop at the first piece that reaches contentSize, so the resize cuts off what
// runs over, even in the middle of a word.
Bytes ToContent(std::string text) {
    text.resize(contentSize);
    return {text.begin(), text.end()};
}

/// Words as in any language: few are said all the time, most hardly ever.
std::string SomeWord(Random& random) {
    // Made once, on the first call, from a generator of its own, so building the list draws
    // nothing from the caller's sequence.
    static const std::vector<std::string> words = [] {
        const char* syllables[] = {"an", "the", "or",  "ing", "er",  "mi",  "re", "la",
                                   "ne", "ta",  "sto", "ry",  "wa",  "ter", "li", "ght",
                                   "on", "ha",  "nd",  "s",   "ked", "ou",  "ch", "al"};
        Random random(1);
        std::vector<std::string> made(8000);
        for (std::string& word : made)
            for (auto count = 1 + random() % 4; count > 0; --count) word += syllables[random() % 24];
        return made;
    }();
    // The exponent lies between 0 and 1, so the rank lies between 1 and 8000 and low ranks come up
    // far more often. An exponent of 0.5 gives a rank of about 89, so half of all draws fall on
    // the first 89 words.
    const double rank = std::pow(words.size(), 1.0 * random() / Random::max());
    return words[std::size_t(rank) - 1];
}

Bytes Text() {
    Random random(2);
    std::string text;
    while (text.size() < contentSize)
        text += SomeWord(random) + (random() % 9 ? " " : random() % 2 ? ", " : ".\n");
    return ToContent(text);
}

Bytes Json() {
    Random random(3);
    const auto number = [&](unsigned end) { return std::to_string(random() % end); };
    std::string text;
    while (text.size() < contentSize)
        text += "    {\"name\": \"" + SomeWord(random) +
                "\", \"active\": " + (random() % 4 ? "true" : "false") + ", \"position\": [" + number(1920) +
                ", " + number(1080) + "], \"color\": [0." + number(100) + ", 1, 1, 1], \"sprite\": \"" +
                SomeWord(random) + "_" + number(20) + "\"},\n";
    return ToContent(text);
}

/// Flat fields, soft gradients and a little noise.
Bytes Pixels() {
    Random random(4);
    std::string text;
    // One turn makes a pixel of four bytes, so 262144 turns fill the megabyte as a square of 512
    // by 512.
    for (unsigned i = 0; text.size() < contentSize; ++i) {
        const unsigned x = i % 512, y = i / 512;
        // Squares of 64 pixels, every third one clear along a row: x = 0 and x = 192 in the top
        // row give 0 and 3, so all four bytes become 0.
        const bool clear = (x / 64 + y / 64) % 3 == 0;
        const unsigned noise = random() % 4 ? 0 : random() % 3;
        // The largest sum is 80 + 63 + 2 = 145, so no gradient wraps around within a byte.
        for (unsigned value : {80 + x / 8 + noise, 60 + y / 8, 120 + noise, 255u})
            text += char(clear ? 0 : value);
    }
    return ToContent(text);
}

const Bytes& Content(const benchmark::State& state) {
    static const Bytes contents[] = {Text(), Json(), Pixels()};
    return contents[state.range(0)];
}

template <class Unpack>
void Measure(benchmark::State& state, const Bytes& stream, Unpack unpack) {
    // This check runs outside the timing. After SkipWithError the loop below makes no turns.
    if (unpack(stream) != Content(state)) state.SkipWithError("the content came out wrong");
    for (auto _ : state) benchmark::DoNotOptimize(unpack(stream));
    // Speed counts unpacked bytes, so codecs that pack to different sizes can still be compared.
    state.SetBytesProcessed(state.iterations() * std::int64_t{contentSize});
    state.SetLabel(std::string(std::array{"text", "json", "pixels"}[state.range(0)]) + ", packed to " +
                   std::to_string(stream.size() * 100 / contentSize) + "%");
}

void Zlib(benchmark::State& state) {
    // compressBound is the room for the worst case. compress then puts the true length into size,
    // and the stream is cut to it.
    uLongf size = compressBound(contentSize);
    Bytes stream(size);
    compress(stream.data(), &size, Content(state).data(), contentSize);
    stream.resize(size);
    Measure(state, stream, [](const Bytes& stream) {
        Bytes content(contentSize);
        uLongf size = contentSize;
        uncompress(content.data(), &size, stream.data(), stream.size());
        return content;
    });
}
template <class Codec>
void Unpack(benchmark::State& state) {
    const std::optional<Bytes> stream = Codec::Compress(Content(state));
    Measure(state, *stream, [](const Bytes& stream) { return *Codec::Decompress(stream); });
}
BENCHMARK(Zlib)->DenseRange(0, 2);
BENCHMARK(Unpack<ArchiveCodecA>)->DenseRange(0, 2);
BENCHMARK(Unpack<ArchiveCodecB>)->DenseRange(0, 2);
BENCHMARK(Unpack<ArchiveCodecC>)->DenseRange(0, 2);

void OpenTenThousandEntries(benchmark::State& state) {
    std::ostringstream data;
    ArchiveWriter writer(data);
    for (int i = 0; i < 10000; ++i) writer.Add("rooms/background_" + std::to_string(i), {});
    // The table is taken once, so that only its reading into an ArchiveTable is timed.
    const Bytes table = writer.Table();
    for (auto _ : state) benchmark::DoNotOptimize(ArchiveTable(table, "bench", true));
}
BENCHMARK(OpenTenThousandEntries)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirelane
