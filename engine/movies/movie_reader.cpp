/*
 * Runs a MovieFile on its own thread and keeps two short queues filled, from which TakePicture and
 * ReadSound take what is due. The mutex guards the queues and flags, and `changed` is notified
 * both when something is taken and when something was decoded. Times in the queues run on over all
 * rounds of a looping movie. ReadSound moves `soundTime`, which in turn decides how much more
 * sound is decoded.
 */
#include "engine/movies/movie_reader.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/pictures/display.h"
#include "engine/sound/mixer.h"
#include "engine/tasks/workers.h"

namespace engine {
namespace {

constexpr std::size_t picturesAhead = 4;
constexpr double soundAhead = 0.3;  // seconds
// A picture due at 2/30 s, or 0.0667, may be stored as 0.067. Without this margin it would be
// shown a frame late.
constexpr double rounding = 0.001;  // files tell their times in milliseconds

}  // namespace

// The thread is the last member, so it starts when all it uses is ready. A kind of output that
// doesn't exist counts as over from the start and is never decoded.
MovieReader::MovieReader(MovieFile::Source source)
    : hasDisplay(Display::IsOpen()),
      hasSoundCard(Mixer::HasDevice()),
      picturesOver(!hasDisplay),
      soundOver(!hasSoundCard),
      thread([this, source = std::move(source)] { Run(source); }) {}

// Only asks the thread to end. The lock is released when this body is left, and then the jthread,
// destroyed first of the members, waits for the decoding step under way.
MovieReader::~MovieReader() {
    const std::lock_guard lock(mutex);
    ending = true;
    changed.notify_all();
}

// In step it blocks until the file is open; otherwise it only looks. An error counts as open too,
// and Info throws it.
bool MovieReader::IsOpen() const {
    if (Workers::AreInStep()) info.wait();
    return info.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void MovieReader::Run(const MovieFile::Source& source) {
    std::optional<MovieFile> file;
    try {
        file.emplace(source);
        opened.set_value(file->Info());
    } catch (...) {
        return opened.set_exception(std::current_exception());
    }
    if (Guard(nullptr, [&] { Decode(*file); })) return;
    const std::lock_guard lock(mutex);
    // Nothing more will be queued, so a TakePicture that waits in step has to be let go.
    idle = true;
    changed.notify_all();
}

bool MovieReader::WantsPicture() const { return !picturesOver && pictures.size() < picturesAhead; }
bool MovieReader::WantsSound() const {
    // Compares where the last block begins: with `soundTime` at 2.0, decoding goes on until a
    // block begins at 2.3 or later.
    return !soundOver && (sounds.empty() || sounds.back().time < soundTime + soundAhead);
}

void MovieReader::Decode(MovieFile& file) {
    double begin = 0;       // of this round
    bool fruitful = false;  // so that a movie without anything in it is not tried for ever
    std::unique_lock lock(mutex);
    const auto decode = [&](auto next, auto& queue, bool& over) {
        // Decoding is slow, so takers may use the queues meanwhile. `file` and `begin` belong to
        // this thread alone and need no lock.
        lock.unlock();
        auto decoded = (file.*next)();
        lock.lock();
        over = !decoded;
        if (!decoded) return;
        fruitful = true;
        // In the second round of a movie of 10 seconds, a picture at 0.5 gets the time 10.5.
        decoded->time += begin;
        queue.push_back(std::move(*decoded));
    };
    while (true) {
        changed.wait(lock, [this] { return ending || WantsSound() || WantsPicture() || BeginsAnew(); });
        if (ending) return;
        // Sound goes first.
        if (WantsSound()) {
            decode(&MovieFile::NextSound, sounds, soundOver);
        } else if (WantsPicture()) {
            // Reached only with enough sound queued, or none left in this round.
            decode(&MovieFile::NextPicture, pictures, picturesOver);
        } else if (std::exchange(fruitful, false)) {
            file.Rewind();
            begin += file.Info().length;
            picturesOver = !hasDisplay;
            soundOver = !hasSoundCard;
        } else {
            // The whole round gave nothing. This also makes BeginsAnew false, so the loop sleeps
            // instead of spinning.
            idle = true;
        }
        changed.notify_all();
    }
}

void MovieReader::SetLooping(bool on) {
    const std::lock_guard lock(mutex);
    // May be called every frame; the thread is woken only by a change.
    if (std::exchange(looping, on) != on) changed.notify_all();
}

std::optional<Picture> MovieReader::TakePicture(double time) {
    std::optional<Picture> due;
    std::unique_lock lock(mutex);
    while (true) {
        // Drops all but the newest due picture: with 0.00, 0.04 and 0.08 queued and a time of
        // 0.05, the one of 0.04 is returned and that of 0.08 stays. If none is due, the result is
        // empty.
        while (!pictures.empty() && pictures.front().time <= time + rounding) {
            due = std::move(pictures.front().picture);
            pictures.pop_front();
            changed.notify_all();
        }
        // Only a later one shows that none is missing.
        if (!Workers::AreInStep() || !pictures.empty() || idle || (picturesOver && !looping)) return due;
        changed.wait(lock);
    }
}

void MovieReader::ReadSound(std::span<float> pairs) {
    const std::lock_guard lock(mutex);
    const auto secondsOf = [](std::size_t samples) {
        return static_cast<double>(samples) / (2 * Mixer::rate);
    };
    while (!pairs.empty()) {
        std::size_t count = pairs.size();
        // The gap before the next block. If that begins at 1.5 and `soundTime` is 1.0, half a
        // second of silence is filled in first.
        const double silence = sounds.empty() ? 0 : sounds.front().time - soundTime;
        if (sounds.empty() || silence > 2 * rounding) {
            // Doubled after rounding down, so the count stays even and left and right don't change
            // places.
            if (!sounds.empty()) count = std::min(count, 2 * static_cast<std::size_t>(silence * Mixer::rate));
            std::ranges::fill(pairs.first(count), 0.0f);
            // Where the decoder is late, time waits for it.
            if (!sounds.empty() || soundOver) soundTime += secondsOf(count);
        } else {
            const MovieFile::TimedSound& sound = sounds.front();
            count = std::min(count, sound.pairs.size() - samplesRead);
            std::copy_n(sound.pairs.begin() + static_cast<std::ptrdiff_t>(samplesRead), count, pairs.begin());
            samplesRead += count;
            // Worked out from the block's own time rather than added up, so rounding errors don't
            // grow and gaps too small for silence are made good.
            soundTime = sound.time + secondsOf(samplesRead);
            if (samplesRead == sound.pairs.size()) {
                sounds.pop_front();
                samplesRead = 0;
            }
        }
        pairs = pairs.subspan(count);
    }
    // `soundTime` may have moved far enough for more sound to be wanted.
    changed.notify_all();
}

double MovieReader::SoundTime() const {
    const std::lock_guard lock(mutex);
    return soundTime;
}

}  // namespace engine
