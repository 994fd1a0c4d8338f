/*
 * Works out tangents and segment lengths once, in the constructor, and then turns a fraction of
 * the total length into a place on the path. AnimTrackSet puts a ValueCurve in front of that:
 * Update advances the curve, hands its progress to the path and keeps the result in `value`. The
 * path comes from Create or CreateFrom, and Play or PlayWith then sets the curve going.
 */
#include "game/animation/spline_path.h"

namespace mirelane {

Vector3 SplinePath::EvaluateHermite(Vector3 p0, Vector3 p1, Vector3 t0, Vector3 t1, float t) {
    // The weights put the curve on p0 at 0 and on p1 at 1. Halfway they are 0.5, 0.5, 0.125 and
    // -0.125, so equal tangents cancel out there.
    const float t2 = t * t, t3 = t2 * t;
    return p0 * (2 * t3 - 3 * t2 + 1) + p1 * (3 * t2 - 2 * t3) + t0 * (t3 - 2 * t2 + t) + t1 * (t3 - t2);
}

float SplinePath::ArcLength(const SplinePathPoint& from, const SplinePathPoint& to) {
    constexpr int chords = 10;
    float length = 0;
    Vector3 before = from.position;
    for (int i = 1; i <= chords; ++i) {
        const Vector3 next = EvaluateHermite(from.position, to.position, from.tangent, to.tangent,
                                             static_cast<float>(i) / chords);
        length += Length(next - before);
        before = next;
    }
    return length;
}

SplinePath::SplinePath(std::vector<Vector3> positions, std::int32_t wantedMode, std::int32_t uniform) {
    const std::size_t count = positions.size();
    if (count < 2) return;
    mode = count == 2 ? 0 : wantedMode;
    this->uniform = uniform;
    for (const Vector3& position : positions) points.push_back({position, {}, 0});

    const auto direction = [&](std::size_t from, std::size_t to) {
        return Normalised(positions[to] - positions[from]);
    };
    if (mode != 0) {
        const std::size_t last = count - 1;
        // Subtracting the direction back to the previous point adds the direction of arrival, so
        // an inner tangent lies midway between the way in and the way out. The ends come after
        // this loop because they are computed from the inner tangents beside them.
        for (std::size_t i = 1; i < last; ++i)
            points[i].tangent = Normalised(direction(i, i + 1) - direction(i, i - 1));
        points[0].tangent = (direction(0, 1) * 3 - points[1].tangent) * 0.5f;
        points[last].tangent = (direction(last - 1, last) * 3 - points[last - 1].tangent) * 0.5f;
    }
    // Uniform pieces among 5 points count 1/4 each, whatever their real length. The last point
    // keeps a length of 0, as nothing follows it.
    for (std::size_t i = 0; i + 1 < count; ++i) {
        SplinePathPoint &from = points[i], &to = points[i + 1];
        if (mode != 0)
            from.segmentLength = ArcLength(from, to);
        else
            from.segmentLength =
                uniform ? 1 / static_cast<float>(count - 1) : Length(to.position - from.position);
        totalLength += from.segmentLength;
    }
}

Vector3 SplinePath::GetPointAt(float t) const {
    if (points.empty()) return {};
    if (t <= 0 || t >= 1) return t <= 0 ? points.front().position : points.back().position;
    const float target = t * totalLength;
    const auto [i, before] = FindSegment(points, target);
    const SplinePathPoint &from = points[i], &to = points[i + 1];
    // A piece between two equal points can have no length, which must not reach the division
    // below.
    if (from.segmentLength == 0) return from.position;
    const float part = (target - before) / from.segmentLength;
    if (mode == 0) return Lerp(from.position, to.position, part);
    // `part` runs from 0 to 1 over the whole piece, so the tangents are stretched by its length to
    // match.
    return EvaluateHermite(from.position, to.position, from.tangent * from.segmentLength,
                           to.tangent * from.segmentLength, part);
}

AnimTrackSet AnimTrackSet::Create(std::int32_t mode, std::int32_t uniform,
                                  const std::vector<Vector3>& points) {
    AnimTrackSet set;
    if (points.size() < 3) return set;
    set.path.emplace(points, mode, uniform);
    set.value = points.front();
    return set;
}

AnimTrackSet AnimTrackSet::CreateFrom(std::int32_t mode, std::int32_t uniform, Vector3 start,
                                      std::vector<Vector3> further) {
    // The start counts as a point, so two further ones are enough for a path.
    further.insert(further.begin(), start);
    return Create(mode, uniform, further);
}

AnimTrackSet& AnimTrackSet::Play(float duration, float delay) {
    curve.Init(duration, delay);
    return *this;
}

AnimTrackSet& AnimTrackSet::PlayWith(IEasing easing, float duration, float delay) {
    curve.Init(std::move(easing), duration, delay);
    return *this;
}

Vector3 AnimTrackSet::Update(float dt) {
    if (!curve.active || paused || !path) return value;
    const float progress = curve.Update(dt);
    // The frame in which the curve ends takes its place from End, not from the progress just
    // returned.
    return value = curve.active ? path->GetPointAt(progress) : End();
}

Vector3 AnimTrackSet::End() const {
    // What takes no time is there at once, whatever its easing.
    const float progress = curve.duration > 0 ? ValueCurve(curve).SampleNormalized(1) : 1;
    return path ? path->GetPointAt(progress) : value;
}

}  // namespace mirelane
