#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <span>
#include <thread>

#include "engine/movies/movie_file.h"

namespace engine {

/// Decodes a movie on a thread of its own, a little ahead of what is shown and heard. When it loops, time
/// runs on from round to round.
///
/// While the workers are in step, everybody waits here for what is due, so that a run that is repeated shows
/// the same pictures again, however quick the machine is.
class MovieReader {
public:
    explicit MovieReader(MovieFile::Source source);
    ~MovieReader();

    /// The file has been opened, or can't be.
    bool IsOpen() const;
    /// Once it is open; or the error why it can't be.
    const MovieInfo& Info() const { return info.get(); }

    void SetLooping(bool on);
    /// The one to be shown at that time, unless it was taken already. Earlier ones are gone then.
    std::optional<Picture> TakePicture(double time);

    /// The next samples, or silence.
    void ReadSound(std::span<float> pairs);
    /// How far it was read.
    double SoundTime() const;

private:
    void Run(const MovieFile::Source& source);
    void Decode(MovieFile& file);
    bool WantsPicture() const;
    bool WantsSound() const;
    bool BeginsAnew() const { return looping && picturesOver && soundOver && !idle; }

    std::promise<MovieInfo> opened;
    const std::shared_future<MovieInfo> info = opened.get_future().share();
    const bool hasDisplay, hasSoundCard;

    mutable std::mutex mutex;  // guards all below
    std::condition_variable changed;
    bool ending = false, looping = false;
    bool picturesOver, soundOver;  // in this round
    bool idle = false;             // nothing more will come
    std::deque<MovieFile::TimedPicture> pictures;
    std::deque<MovieFile::TimedSound> sounds;
    std::size_t samplesRead = 0;  // of the first one
    double soundTime = 0;

    std::jthread thread;
};

}  // namespace engine
