#pragma once

#include <optional>

#include "game/animation/value_animation.h"

namespace mirelane {

/// One number of an actor while an animation moves it. It stays where the animation ends.
struct MotionTrackState {
    float value = 0;
    bool playing = false;
    bool paused = false;
    std::optional<ValueAnimation> animation;

    static MotionTrackState Create(ValueAnimation animation);
    float Update(float dt);
    bool IsPlaying() const { return playing; }

    template <class Stream>
    void Serialise(Stream& s) {
        float saved = Stream::reading ? 0 : SavedValue();
        s.Value(saved, playing, paused);
        if constexpr (Stream::reading) value = saved;
        SerialiseAnimation(s, animation);
    }

private:
    /// Where an animation that can't be saved would have led: nobody should stay half faded in.
    float SavedValue() const;
};

/// The saved form of an animation that may be missing: a flag that tells whether there is one, and the track.
template <class Stream>
void SerialiseTrack(Stream& s, std::optional<MotionTrackState>& track) {
    bool present = track.has_value();
    s.Value(present);
    if constexpr (Stream::reading) {
        track.reset();
        if (present) track.emplace();
    }
    if (track) s.Value(*track);
}

}  // namespace mirelane
