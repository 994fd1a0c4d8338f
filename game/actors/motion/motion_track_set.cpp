/*
 * Animates the four channels of a colour and an opacity, each through a track of its own. Apply
 * sets one animation, while RecordKey collects values that StartAll turns into splines with a
 * common timing. Update writes each track's number straight into the colour or the opacity.
 */
#include "game/actors/motion/motion_track_set.h"

#include <algorithm>

#include "game/animation/looks/colour_channels.h"

namespace mirelane {

float& MotionTrackSet::ValueOf(std::size_t channel) {
    return ColourChannel::Of(colour, opacity, static_cast<int>(channel));
}

void MotionTrackSet::Apply(int channel, ValueAnimation animation) {
    if (IsChannel(channel)) tracks[Place(channel)] = MotionTrackState::Create(std::move(animation));
    active = true;
}

void MotionTrackSet::Clear(int channel) {
    if (IsChannel(channel)) tracks[Place(channel)].reset();
    active = active && std::ranges::any_of(tracks, [](const auto& track) { return track && track->playing; });
}

void MotionTrackSet::SetPaused(int channel, bool paused) {
    if (Has(channel)) tracks[Place(channel)]->paused = paused;
}

void MotionTrackSet::RecordKey(int channel, float value, bool restart) {
    if (!IsChannel(channel)) return;
    MotionKeyList& way = keys[Place(channel)];
    // With the channel at 0.2, a restart and a key of 1 give the way 0.2, 1.
    if (restart) way.ResetWith(ValueOf(Place(channel)));
    way.Add(value);
}

void MotionTrackSet::StartAll(std::int32_t splineId, const ValueCurve& timing) {
    for (std::size_t i = 0; i < keys.size(); ++i) {
        std::vector<float> way = keys[i].Reset();
        // A channel without keys keeps the animation it has.
        if (way.empty()) continue;
        if (way.size() == 1) way.push_back(way.front());  // a path needs two
        // The old animation goes first, so it is gone even if no spline comes of the keys.
        Clear(static_cast<int>(i));
        auto animation = ValueAnimation::CreateSpline(splineId, way, 1);
        if (!animation) continue;
        animation->curve = timing;
        tracks[i] = MotionTrackState::Create(std::move(*animation));
    }
}

void MotionTrackSet::Update(float dt) {
    bool any = false;
    for (std::size_t i = 0; i < tracks.size(); ++i) {
        any |= tracks[i].has_value();
        StepSlot(tracks[i], ValueOf(i), dt);
    }
    // An update can only lower the flag.
    active = active && any;
}

}  // namespace mirelane
