/*
 * Drives the place, angles and scale of a transform from nine single tracks or from three paths,
 * one for each group. Play starts a track; RecordKey gathers values that Sample later turns into
 * paths. Step reads the transform once, lets tracks and paths change the copy and writes it back.
 * A group never has a path and a track at once, because starting either one clears the other.
 */
#include "game/actors/motion/motion_track_player.h"

#include <algorithm>

namespace mirelane {
namespace {

const Registered<MotionTrackPlayer> registeredMotionTrackPlayer;

// Kind 5 is vector 1, axis 2: the z angle.
float& PartOf(std::array<Vector3, 3>& values, int kind) {
    Vector3& vector = At(values, kind / 3);
    const std::array<float*, 3> axes{&vector.x, &vector.y, &vector.z};
    return *At(axes, kind % 3);
}

}  // namespace

void MotionTrackPlayer::Forget() {
    active = false;
    tracks = {};
    paths = {};
    keys = {};
    angles.reset();
}

bool MotionTrackPlayer::IsTurning() const {
    constexpr int angleX = 3, angleY = 4, angleZ = 5;
    // One lookup is enough for the path, since the three angles share it.
    return PathOf(angleX) || TrackOf(angleX) || TrackOf(angleY) || TrackOf(angleZ);
}

void MotionTrackPlayer::Play(int kind, ValueAnimation animation) {
    if (IsKind(kind)) {
        // The path moved all three kinds of the group, so the other two come to rest as well.
        At(paths, kind / 3).reset();
        At(tracks, kind) = MotionTrackState::Create(std::move(animation));
    }
    active = true;
}

void MotionTrackPlayer::Stop(int kind) {
    if (!IsKind(kind)) return;
    At(paths, kind / 3).reset();
    At(tracks, kind).reset();
    if (!IsTurning()) angles.reset();
    const auto plays = [](const auto& track) { return track && track->playing; };
    const auto moves = [](const auto& path) { return path && path->IsPlaying(); };
    // Stopping can only end the activity, never begin it. A paused track still counts as playing
    // here.
    active = active && (std::ranges::any_of(tracks, plays) || std::ranges::any_of(paths, moves));
}

void MotionTrackPlayer::SetPaused(int kind, bool paused) {
    if (!IsKind(kind)) return;
    if (auto& path = At(paths, kind / 3)) path->paused = paused;
    if (auto& track = At(tracks, kind)) track->paused = paused;
}

bool MotionTrackPlayer::IsPlaying(int kind) const {
    if (!IsKind(kind)) return false;
    return (TrackOf(kind) && TrackOf(kind)->playing) || (PathOf(kind) && PathOf(kind)->IsPlaying());
}

bool MotionTrackPlayer::IsPaused(int kind) const {
    if (!IsKind(kind)) return false;
    return (TrackOf(kind) && TrackOf(kind)->paused) || (PathOf(kind) && PathOf(kind)->paused);
}

MotionTrackPlayer::Values MotionTrackPlayer::Read() const {
    // The kept angles hold only while the rotation is the one last written. If somebody else has
    // turned the object, they are read afresh.
    const bool areKept = angles && transform->LocalRotation() == turn;
    return {transform->LocalPosition(), areKept ? *angles : transform->LocalAngles(),
            transform->LocalScale()};
}

void MotionTrackPlayer::Write(const Values& values) {
    // Angles that stay are not written back: they would drift.
    if (values[1] != Read()[1]) transform->SetLocalAngles(values[1]);
    angles = IsTurning() ? std::optional(values[1]) : std::nullopt;
    transform->SetLocalPosition(values[0]);
    transform->SetLocalScale(values[2]);
    // Taken after the angles are set, and read back from the transform, so that the comparison in
    // Read meets the same value.
    turn = transform->LocalRotation();
}

float MotionTrackPlayer::ValueOf(int kind) const {
    Values values = Read();
    return IsKind(kind) ? PartOf(values, kind) : 0;
}

void MotionTrackPlayer::SetValue(int kind, float value) {
    if (!IsKind(kind)) return;
    Values values = Read();
    PartOf(values, kind) = value;
    Write(values);
}

void MotionTrackPlayer::RecordKey(int kind, float value, bool restart) {
    if (!IsKind(kind)) return;
    MotionKeyList& way = At(keys, kind);
    // A restarted way has the present value as its first point: at 2, a key of 5 gives 2, 5.
    if (restart) way.ResetWith(ValueOf(kind));
    way.Add(value);
}

void MotionTrackPlayer::Sample(std::int32_t mode, std::int32_t uniform, const ValueCurve& timing) {
    for (std::size_t group = 0; group < paths.size(); ++group) {
        std::array<std::vector<float>, 3> ways;
        // The keys are taken out even if the group is then skipped, so an uneven recording does
        // not leak into the next one.
        for (std::size_t axis = 0; axis < 3; ++axis) ways[axis] = keys[group * 3 + axis].Reset();
        const auto& [xs, ys, zs] = ways;
        if (xs.empty() || ys.size() != xs.size() || zs.size() != xs.size()) continue;

        // Two points at 0 and 10 become 0, 5, 10; a single point is repeated until there are
        // three.
        std::vector<Vector3> points;
        for (std::size_t i = 0; i < xs.size(); ++i) points.emplace_back(xs[i], ys[i], zs[i]);
        // A path needs three points. The plainest way has fewer.
        while (points.size() < 3) points.insert(points.begin() + 1, (points.front() + points.back()) / 2);

        paths[group] = AnimTrackSet::Create(mode, uniform, points);
        paths[group]->curve = timing;
        for (std::size_t axis = 0; axis < 3; ++axis) tracks[group * 3 + axis].reset();
        active = true;
    }
}

MotionTrackPlayer::Tracks MotionTrackPlayer::SavedTracks() const {
    Tracks saved = tracks;
    Values ends{};
    for (int kind = 0; kind < kindCount; ++kind) {
        auto path = PathOf(kind);
        if (!path || path->paused) continue;
        At(ends, kind / 3) = path->End();
        // A running path is saved as three tracks that have no animation and already hold its end,
        // so a loaded object stands where the path would have led it.
        At(saved, kind) = MotionTrackState{PartOf(ends, kind), true, false, {}};
    }
    return saved;
}

void MotionTrackPlayer::Step(float dt) {
    if (!active) return;
    Values values = Read();
    bool any = false;
    for (int kind = 0; kind < kindCount; ++kind) {
        // Noted before the slot is stepped, so the player remains active through the step in which
        // a slot runs out.
        any |= TrackOf(kind).has_value();
        StepSlot(At(tracks, kind), PartOf(values, kind), dt);
    }
    for (std::size_t group = 0; group < paths.size(); ++group) {
        any |= paths[group].has_value();
        StepSlot(paths[group], values[group], dt);
    }
    Write(values);
    active = any;
}

}  // namespace mirelane
