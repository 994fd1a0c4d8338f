/*
 * Feeds whole and damaged bytes to the readers of saves, archives, codecs, pictures and sound.
 * Formats builds a sample of each form in memory and pairs it with a function that reads it back;
 * the test then hands both to ForEachDamage. The results of reading are dropped, because what
 * counts is how the reader takes the bytes, not what it makes of them.
 */
#include "tests/support/damage.h"
#include "engine/pictures/decode.h"
#include "engine/pictures/encode.h"
#include "engine/sound/audio_clip.h"
#include "game/actors/kinds/portrait_definition.h"
#include "game/animation/spline_path.h"
#include "game/core/game_variables.h"
#include "game/effects/screen_transition.h"
#include "game/foundation/parameter_store.h"
#include "game/foundation/variables/variable_table.h"
#include "game/platform/saves/save_file_header.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/resources/archives/archive_writer.h"
#include "game/resources/codecs/archive_codecs.h"
#include "tests/support/engine_test.h"
#include "tests/support/tone.h"

/// A damaged count must not take the machine's memory: with the address sanitizer such a request ends the
/// test.
extern "C" const char* __asan_default_options() {
    // The sanitizer's runtime finds this function by its C name and takes its options from the
    // string; in a build without the sanitizer nothing calls it.
    return "max_allocation_size_mb=256:intercept_tls_get_addr=0";
}

namespace mirelane {
namespace {

/// What the game reads from files and saves, other than scripts: each form whole, and who reads it.
struct Format {
    std::string name;
    Bytes whole;
    std::function<void(const Bytes&)> read;
};

// Pairs the serialised bytes of a thing with a lambda that reads them into a fresh T, so T needs a
// default constructor as well as support for both streams.
template <class T>
Format Saved(std::string name, const T& thing) {
    ByteStreamWriter writer(1 << 20);
    writer.Value(thing);
    // The bytes are copied out because the writer, which owns what Written shows, ends with this
    // function.
    return {std::move(name), Bytes(writer.Written().begin(), writer.Written().end()), [](const Bytes& bytes) {
                ByteStreamReader reader(bytes);
                T read;
                reader.Value(read);
            }};
}

Bytes Sample() {
    Bytes bytes;
    // The phrase has 22 characters and repeats, raised by one after each hundred bytes: byte 100
    // takes character 100 % 22 = 12, a space, plus 1, which gives '!'. The sample therefore has
    // repeats for a codec to find, but is not one plain cycle.
    for (int i = 0; i < 400; ++i)
        bytes.push_back(static_cast<std::uint8_t>("a lantern on the lane "[i % 22] + i / 100));
    return bytes;
}

std::vector<Format> Formats() {
    ParameterStore options;
    options.SetFloat("volume", 0.5f);
    options.SetString("name", "Ann");
    VariableTable variables;
    variables.EnsureInitialized();
    variables.SetString(3, "text");
    std::ostringstream data;
    // The reader below gets the archive's table alone, not what the writer puts into the stream.
    ArchiveWriter archive(data);
    archive.Add("one", Sample());
    archive.Add("two", Sample());
    const Bytes content = Sample();
    const auto portrait = PortraitDefinition().Write();

    return {
        {"save file", SaveFileHeader().Write(content, content),
         [](const Bytes& bytes) {
             Bytes thumbnail, body;
             SaveFileHeader().Read(bytes, thumbnail, body);
         }},
        {"system data", SaveDataBlock().Write(content),
         [](const Bytes& bytes) { SaveDataBlock().Read(bytes); }},
        {"archive", archive.Table(),
         [](const Bytes& bytes) { ArchiveTable(bytes, "archive", true).Find("two"); }},
        {"codec A", ArchiveCodecA::Compress(content), [](const Bytes& bytes) { Decompress(bytes); }},
        {"codec B", *ArchiveCodecB::Compress(Bytes(4000, 7)), [](const Bytes& bytes) { Decompress(bytes); }},
        {"codec C", ArchiveCodecC::Compress(content), [](const Bytes& bytes) { Decompress(bytes); }},
        {"portrait",
         {portrait.begin(), portrait.end()},
         [](const Bytes& bytes) { PortraitDefinition::Read(bytes, "portrait"); }},
        {"picture", EncodePng(Picture::Filled(9, 7, {1, 2, 3, 255})),
         [](const Bytes& b) { DecodePicture(b); }},
        {"photo", EncodeJpeg(Picture::Filled(9, 7, {1, 2, 3, 255}), 75),
         [](const Bytes& b) { DecodePicture(b); }},
        {"sound", Tone(8000, 0.01f),
         [](const Bytes& bytes) {
             // Reading after Open takes the check past the opening of the clip to the samples
             // themselves.
             std::vector<float> pairs(200);
             AudioClip("sound", bytes).Open()->Read(pairs);
         }},
        Saved("options", options),
        Saved("variables", variables),
        Saved("path", AnimTrackSet::Create(1, 0, {{0, 0, 0}, {1, 2, 3}, {4, 4, 4}}).Play(3)),
        Saved("flags", FlagSet(100)),
        Saved("fade", ColourFadeMaterial()),
    };
}

using DamagedFiles = EngineTest;

TEST_F(DamagedFiles, GiveAnErrorOrADefault) {
    for (const Format& format : Formats()) {
        SCOPED_TRACE(format.name);
        // The whole form has to pass first: were the sample itself refused, errors on its damaged
        // copies would prove nothing about the damage.
        EXPECT_NO_THROW(format.read(format.whole));
        ForEachDamage(format.whole, format.read);
    }
    TakeErrors();  // some say in the log what is wrong
}

}  // namespace
}  // namespace mirelane
