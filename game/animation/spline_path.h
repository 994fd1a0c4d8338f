#pragma once

#include "game/animation/value_animation.h"

namespace mirelane {

struct SplinePathPoint {
    Vector3 position, tangent;
    float segmentLength = 0;  // of the way to the next point
};

/// A way through points in space: straight from one to the next, or a smooth curve. It is walked at an even
/// speed.
class SplinePath {
public:
    SplinePath() = default;
    /// Mode 0 is straight, any other smooth; two points are always joined straight. With `uniform` each
    /// straight piece takes the same time.
    SplinePath(std::vector<Vector3> points, std::int32_t mode, std::int32_t uniform);

    std::int32_t GetMode() const { return mode; }
    /// `t` from 0 to 1; the origin for a path without points.
    Vector3 GetPointAt(float t) const;

    /// On the smooth curve between two places, with the tangents that it has there.
    static Vector3 EvaluateHermite(Vector3 p0, Vector3 p1, Vector3 t0, Vector3 t1, float t);
    /// The length of that curve, measured along ten chords.
    static float ArcLength(const SplinePathPoint& from, const SplinePathPoint& to);

    template <class Stream>
    void Serialise(Stream& s) {
        std::vector<Vector3> positions;
        for (const SplinePathPoint& point : points) positions.push_back(point.position);
        s.Value(mode, uniform, positions);
        if constexpr (Stream::reading) *this = SplinePath(std::move(positions), mode, uniform);
    }

private:
    std::vector<SplinePathPoint> points;
    float totalLength = 0;
    std::int32_t mode = -1, uniform = -1;
};

/// A place that moves along such a way. Two points make none: then it stays at the origin.
class AnimTrackSet {
public:
    Vector3 value;
    ValueCurve curve;
    bool paused = false;

    static AnimTrackSet Create(std::int32_t mode, std::int32_t uniform, const std::vector<Vector3>& points);
    static AnimTrackSet CreateFrom(std::int32_t mode, std::int32_t uniform, Vector3 start,
                                   std::vector<Vector3> further);

    AnimTrackSet& Play(float duration, float delay = 0);
    AnimTrackSet& PlayWith(IEasing easing, float duration, float delay = 0);
    bool IsPlaying() const { return curve.active; }
    std::int32_t GetMode() const { return path ? path->GetMode() : -1; }

    Vector3 Update(float dt);
    Vector3 Sample(float time) { return path ? path->GetPointAt(curve.Sample(time)) : Vector3(); }
    /// Where it will be when its time is over.
    Vector3 End() const;

    template <class Stream>
    void Serialise(Stream& s) {
        bool hasPath = path.has_value();
        s.Value(hasPath);
        if constexpr (Stream::reading) *this = {};
        if (hasPath) {
            bool present = true;
            s.Value(paused, present);
            if (present) s.Value(Stream::reading ? path.emplace() : *path);
        }
        s.Value(value, curve);
    }

private:
    std::optional<SplinePath> path;
};

}  // namespace mirelane
