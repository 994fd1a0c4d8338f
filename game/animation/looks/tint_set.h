#pragma once

#include <array>

#include "engine/scene/component.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

/// One swinging number.
class TintChannel {
public:
    float value = 0;
    bool paused = false;

    /// Starts it; without amplitude or cycles it stops it, and the duration is the time to fade out.
    void Set(float amplitude, float duration, float cycles, bool loop);
    /// Swings for a time, ever less; with `loop` it goes on until it is stopped.
    void Start(float amplitude, float duration, float cycles, bool loop);
    /// Fades out over that time; without one the value is 0 at once.
    void Stop(float fadeTime);
    /// Stops the swing, and holds that value.
    void SetValue(float held) {
        value = held;
        duration = -1;
    }
    void Update(float deltaTime);
    bool IsRunning() const { return duration > 0; }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(amplitude, elapsed, duration, cycles, loop, value, fadeElapsed, fadeTime, paused);
    }

private:
    float amplitude = 0;
    float elapsed = 0, duration = -1;
    float cycles = 0;
    bool loop = false;
    float fadeElapsed = 0, fadeTime = -1;
};

/// Shakes what it belongs to, an actor or the whole stage: one channel to the side, one up and down. For a
/// number that is no channel nothing happens.
class TintSet final : public Component {
public:
    static constexpr int channelCount = 2;

    void Set(int channel, float amplitude, float duration, float cycles, bool loop);
    void Start(int channel, float amplitude, float duration, float cycles, bool loop);
    void Stop(int channel, float fadeTime);
    void SetPaused(int channel, bool paused);
    bool IsPaused(int channel) const { return Has(channel) && At(channels, channel).paused; }
    bool IsRunning(int channel) const { return Has(channel) && At(channels, channel).IsRunning(); }
    float GetValue(int channel) const { return Has(channel) ? At(channels, channel).value : 0; }
    Vector3 GetValues() const { return {channels[0].value, channels[1].value, 0}; }

    void Step(float deltaTime) {
        for (TintChannel& channel : channels) channel.Update(deltaTime);
    }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(channels);
    }

private:
    static bool Has(int channel) { return channel >= 0 && channel < channelCount; }

    std::array<TintChannel, channelCount> channels;
};

}  // namespace mirelane
