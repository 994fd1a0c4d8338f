/*
 * Decodes a sound file held in memory with libsndfile and brings it to the mixer's rate. Each
 * AudioClip::Open makes a stream with its own position over the same shared bytes. In the stream,
 * Read blends between two neighbouring frames and calls Next when it needs another, and Next
 * refills a buffer of decoded frames from the file.
 */
#include "engine/sound/audio_clip.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include <sndfile.h>

#include "engine/base/errors.h"
#include "engine/sound/mixer.h"

namespace engine {
namespace {

using File = std::shared_ptr<const std::vector<std::uint8_t>>;

// A file in memory, as libsndfile reads it.
struct Cursor {
    File file;
    sf_count_t at = 0;

    sf_count_t Size() const { return static_cast<sf_count_t>(file->size()); }

    static Cursor& Of(void* user) { return *static_cast<Cursor*>(user); }
    static sf_count_t GetSize(void* user) { return Of(user).Size(); }
    static sf_count_t Tell(void* user) { return Of(user).at; }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
    static sf_count_t Seek(sf_count_t offset, int from, void* user) {
        Cursor& c = Of(user);
        const sf_count_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? c.at : c.Size();
        // Seek and Read both keep the position between 0 and the size, so what is left to read is
        // never negative.
        return c.at = std::clamp<sf_count_t>(base + offset, 0, c.Size());
    }
    static sf_count_t Read(void* to, sf_count_t count, void* user) {
        Cursor& c = Of(user);
        count = std::min(count, c.Size() - c.at);
        if (count > 0) std::memcpy(to, c.file->data() + c.at, static_cast<std::size_t>(count));
        c.at += count;
        return count;
    }
};

class FileStream final : public SoundStream {
public:
    explicit FileStream(File file) : cursor{std::move(file)} {
        SF_VIRTUAL_IO io{Cursor::GetSize, Cursor::Seek, Cursor::Read, Cursor::Write, Cursor::Tell};
        // libsndfile keeps the address of cursor and calls back through it until sf_close, so a
        // stream must not be moved or copied while it is open.
        sound = sf_open_virtual(&io, SFM_READ, &info, &cursor);
        if (!sound || info.samplerate <= 0 || info.channels <= 0 || info.frames < 0) {
            const std::string why = sf_strerror(sound);
            // A constructor that throws gets no destructor call, so the handle is closed here,
            // after its error text was copied.
            sf_close(sound);
            throw FormatError("no sound that can be read: " + why);
        }
        step = static_cast<double>(info.samplerate) / Mixer::rate;
    }
    ~FileStream() override { sf_close(sound); }

    float Length() const { return static_cast<float>(info.frames) / static_cast<float>(info.samplerate); }

    // Returns the number of pairs, not of floats. A place of 2 makes the first round load two
    // frames, so output starts exactly on the first. At a step of 0.5 there follow the middle
    // between first and second, then the second.
    std::size_t Read(std::span<float> pairs) override {
        for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
            while (place >= 1) {
                place -= 1;
                before = after;
                if (!Next(after)) return i / 2;
            }
            const auto part = static_cast<float>(place);
            pairs[i] = before.left + (after.left - before.left) * part;
            pairs[i + 1] = before.right + (after.right - before.right) * part;
            place += step;
        }
        return pairs.size() / 2;
    }

    void Rewind() override {
        // An empty clip is over at once, as it has no last frame to hold.
        isOver = info.frames == 0;
        sf_seek(sound, 0, SEEK_SET);
        // What is still decoded belongs to the old position. The two old frames need no reset,
        // since a place of 2 replaces both before anything is put out.
        decoded.clear();
        next = 0;
        place = 2;
    }

private:
    struct Pair {
        float left = 0, right = 0;
    };

    /// The last one stays for a moment more, for what is still between it and the one before.
    bool Next(Pair& pair) {
        const auto channels = static_cast<std::size_t>(info.channels);
        if (next >= decoded.size()) {
            decoded.resize(1024 * channels);
            const sf_count_t read = sf_readf_float(sound, decoded.data(), 1024);
            // A failed read counts as no frames and so ends the sound.
            decoded.resize(static_cast<std::size_t>(std::max<sf_count_t>(read, 0)) * channels);
            next = 0;
            // The first empty read returns true and leaves the pair as it was, so the last frame
            // is blended with itself. The second returns false.
            if (decoded.empty()) return !std::exchange(isOver, true);
        }
        // Mono goes to both sides; of more than two channels only the first two are heard.
        pair = {decoded[next], decoded[next + (channels > 1 ? 1 : 0)]};
        next += channels;
        return true;
    }

    Cursor cursor;
    SF_INFO info{};
    SNDFILE* sound = nullptr;
    std::vector<float> decoded;
    std::size_t next = 0;
    double step = 1;   // the file's samples for each of the mixer's
    double place = 2;  // between `before` and `after`; from 1 on the next one is due
    Pair before, after;
    bool isOver = false;
};

}  // namespace

AudioClip::AudioClip(std::string clipName, std::vector<std::uint8_t> bytes)
    : file(std::make_shared<const std::vector<std::uint8_t>>(std::move(bytes))) {
    name = std::move(clipName);
    // Opens the file once for its length, which also lets a FormatError come out when the clip is
    // made and not when it is played.
    length = FileStream(file).Length();
}

std::unique_ptr<SoundStream> AudioClip::Open() const { return std::make_unique<FileStream>(file); }

}  // namespace engine
