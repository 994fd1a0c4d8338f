#pragma once

#include "engine/scene/transform.h"
#include "game/actors/motion/motion_key_list.h"
#include "game/actors/motion/motion_track_state.h"
#include "game/animation/spline_path.h"

namespace mirelane {

/// Moves, turns and stretches its object. The kinds are x, y and z of the place, then of the turn in degrees,
/// then of the scale. Each can have an animation of its own, or the three of a group follow one path. For a
/// number that is no kind nothing happens.
class MotionTrackPlayer final : public Component {
public:
    static constexpr int kindCount = 9, groupCount = 3;

    float ValueOf(int kind) const;
    void SetValue(int kind, float value);

    /// Replaces what moves the kind, a path too.
    void Play(int kind, ValueAnimation animation);
    /// The kind stays as it is now.
    void Stop(int kind);
    void SetPaused(int kind, bool paused);
    bool IsPlaying(int kind) const;
    bool IsPaused(int kind) const;
    bool IsActive() const { return active; }

    /// Keeps a value for the kind to pass through; with `restart` its way begins anew, where it is now.
    void RecordKey(int kind, float value, bool restart);
    /// Sends the object on its recorded way. A group whose kinds have not the same number of values stays.
    void Sample(std::int32_t mode, std::int32_t uniform, const ValueCurve& timing);
    void Sample(std::int32_t mode, std::int32_t uniform, IEasing easing, float duration, float delay) {
        Sample(mode, uniform, ValueCurve(std::move(easing), duration, delay));
    }

    void Step(float dt);

    template <class Stream>
    void Serialise(Stream& s) {
        bool present = true;
        s.Value(present);
        if constexpr (Stream::reading) Forget();
        if (!present) return;
        s.Value(active);
        Tracks saved = SavedTracks();
        for (std::size_t axis = 0; axis < 3; ++axis) {
            for (std::size_t kind = axis; kind < saved.size(); kind += 3) SerialiseTrack(s, saved[kind]);
            for (std::size_t kind = axis; kind < keys.size(); kind += 3) s.Value(keys[kind]);
        }
        if constexpr (Stream::reading) tracks = std::move(saved);
    }

private:
    static bool IsKind(int kind) { return kind >= 0 && kind < kindCount; }
    const std::optional<MotionTrackState>& TrackOf(int kind) const { return At(tracks, kind); }
    const std::optional<AnimTrackSet>& PathOf(int kind) const { return At(paths, kind / 3); }
    void Forget();
    bool IsTurning() const;

    using Tracks = std::array<std::optional<MotionTrackState>, kindCount>;
    /// Paths can't be saved, but their ends can.
    Tracks SavedTracks() const;

    /// Place, angles and scale.
    using Values = std::array<Vector3, groupCount>;
    Values Read() const;
    void Write(const Values& values);

    bool active = false;
    Tracks tracks;
    std::array<std::optional<AnimTrackSet>, groupCount> paths;
    std::array<MotionKeyList, kindCount> keys;

    // A turn can be told by several sets of angles; read back, it may jump from one to another. So these are
    // kept while a motion turns the object and nobody else does. At rest they are read from 0 to 360, as
    // after a load.
    std::optional<Vector3> angles;
    Quaternion turn;
};

}  // namespace mirelane
