#pragma once

#include "game/actors/motion/motion_key_list.h"
#include "game/actors/motion/motion_track_state.h"
#include "game/animation/looks/colour_channels.h"

namespace mirelane {

/// A colour and an opacity that can be animated, channel by channel: red, green, blue, alpha, opacity.
/// For a number that is no channel nothing happens.
class MotionTrackSet {
public:
    static constexpr int opacityChannel = ColourChannel::opacity, channelCount = opacityChannel + 1;

    Color colour;
    float opacity = 1;

    static bool IsChannel(int channel) { return channel >= 0 && channel < channelCount; }
    /// The number must be that of a channel.
    float& ValueOf(std::size_t channel);

    /// Replaces the channel's animation.
    void Apply(int channel, ValueAnimation animation);
    /// The channel stays as it is now.
    void Clear(int channel);
    void SetPaused(int channel, bool paused);
    bool IsPlaying(int channel) const { return Has(channel) && tracks[Place(channel)]->playing; }
    bool IsPaused(int channel) const { return Has(channel) && tracks[Place(channel)]->paused; }
    bool IsActive() const { return active; }

    /// Keeps a value for the channel to pass through; with `restart` its way begins anew, where it is now.
    void RecordKey(int channel, float value, bool restart);
    /// Sends every channel on its recorded way.
    void StartAll(std::int32_t splineId, const ValueCurve& timing);
    void StartAll(std::int32_t splineId, IEasing easing, float duration, float delay) {
        StartAll(splineId, ValueCurve(std::move(easing), duration, delay));
    }

    void Update(float dt);

    template <class Stream>
    void Serialise(Stream& s) {
        bool present = true;
        s.Value(present);
        if constexpr (Stream::reading) *this = {};
        if (!present) return;
        s.Value(colour, opacity, active);
        for (auto& track : tracks) SerialiseTrack(s, track);
    }

private:
    static std::size_t Place(int channel) { return static_cast<std::size_t>(channel); }
    bool Has(int channel) const { return IsChannel(channel) && tracks[Place(channel)]; }

    bool active = false;
    std::array<std::optional<MotionTrackState>, channelCount> tracks;
    std::array<MotionKeyList, channelCount> keys;
};

}  // namespace mirelane
