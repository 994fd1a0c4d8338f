/*
 * Translates motion types into calls on five sets of tracks: motion player, `colours`, `shade`,
 * display state and shaking. Stopping, pausing and the two questions go through VisitMotion, which
 * finds the set and the number within it; for a negative type they go through the numbers one
 * after another. The Apply methods skip this translation, as their callers already use a set's own
 * numbers. RecordMotionKey takes motion types again, but sorts them itself, and
 * BuildRecordedMotion then starts what was recorded.
 */
#include "game/actors/scene_object.h"

namespace mirelane {
namespace {

// Where the types of each kind of track begin.
constexpr int firstColourType = 15, firstShadeType = 19, opacityType = 22, firstDisplayType = 23,
              firstShakingType = 26;
constexpr int motionTypeCount = 28;

// The display state and the shaking, in the words of the other tracks.

struct DisplayTracks {
    // A reference to the actor's own state, so that calls on a temporary wrapper change the actor
    // itself.
    DisplayState& state;
    void Stop(int kind) const { state.ClearAnimation(kind); }
    void SetPaused(int kind, bool paused) const { state.SetAnimationPaused(kind, paused); }
    bool IsPlaying(int kind) const { return state.HasAnimation(kind); }
    bool IsPaused(int kind) const { return state.IsAnimationPaused(kind); }
};

struct ShakingTracks {
    TintSet& tint;
    void Stop(int channel) const { tint.Stop(channel, 0); }
    void SetPaused(int channel, bool paused) const { tint.SetPaused(channel, paused); }
    bool IsPlaying(int channel) const { return tint.IsRunning(channel); }
    bool IsPaused(int channel) const { return tint.IsPaused(channel); }
};

template <class Call>
bool AnyMotion(Call call) {
    // Ends at the first type that answers true. Numbers that belong to no track answer false and
    // do no harm here.
    for (int type = 0; type < motionTypeCount; ++type)
        if (call(type)) return true;
    return false;
}

}  // namespace

/// Calls `visit` with the tracks that the type belongs to, and its number among them. `asks` is for
/// questions.
template <class Visit>
void SceneObject::VisitMotion(int type, bool asks, Visit visit) {
    if (type < 0 || type >= motionTypeCount) return;
    // The order of these tests matters, as each one only checks a lower bound: 27 is also above
    // 15. Type 16 becomes channel 1 of `colours`, 20 channel 1 of `shade`, and 27 channel 1 of the
    // shaking. 22 must be caught before the test for `shade`, which would make it channel 3 there.
    // Types from kindCount to 14 match no branch, and `visit` is not called for them.
    if (type < MotionTrackPlayer::kindCount)
        visit(*motions, type);
    else if (type >= firstShakingType)
        visit(ShakingTracks{*tint}, type - firstShakingType);
    else if (type >= firstDisplayType)
        visit(DisplayTracks{displayState}, type - firstDisplayType);
    else if (type == opacityType)
        visit(asks ? shade : colours, MotionTrackSet::opacityChannel);
    else if (type >= firstShadeType)
        visit(shade, type - firstShadeType);
    else if (type >= firstColourType)
        visit(colours, type - firstColourType);
}

void SceneObject::ApplyMotion(int motionKind, std::optional<ValueAnimation> animation) {
    animation ? motions->Play(motionKind, std::move(*animation)) : motions->Stop(motionKind);
}
void SceneObject::ApplyColourTrackA(int channel, std::optional<ValueAnimation> animation) {
    animation ? colours.Apply(channel, std::move(*animation)) : colours.Clear(channel);
}
void SceneObject::ApplyColourTrackB(int channel, std::optional<ValueAnimation> animation) {
    animation ? shade.Apply(channel, std::move(*animation)) : shade.Clear(channel);
}

void SceneObject::StopMotion(int type) {
    if (type < 0) {
        for (int each = 0; each < motionTypeCount; ++each) StopMotion(each);
        return;
    }
    // This body is compiled once for each kind of tracks, and those that offer no Stop are cleared
    // instead. `auto&&` is needed because the sets arrive as members, but the two wrappers as
    // temporaries.
    VisitMotion(type, false, [](auto&& tracks, int number) {
        if constexpr (requires { tracks.Stop(number); })
            tracks.Stop(number);
        else
            tracks.Clear(number);
    });
}

void SceneObject::SetMotionParam(int type, bool paused) {
    if (type < 0) {
        for (int each = 0; each < motionTypeCount; ++each) SetMotionParam(each, paused);
        return;
    }
    VisitMotion(type, false, [&](auto&& tracks, int number) { tracks.SetPaused(number, paused); });
}

bool SceneObject::IsMotionPlaying(int type) {
    if (type < 0) return AnyMotion([this](int any) { return IsMotionPlaying(any); });
    // Stays false for a type without tracks, since VisitMotion then calls nothing.
    bool plays = false;
    VisitMotion(type, true, [&](auto&& tracks, int number) { plays = tracks.IsPlaying(number); });
    return plays;
}

bool SceneObject::IsMotionPaused(int type) {
    if (type < 0) return AnyMotion([this](int any) { return IsMotionPaused(any); });
    bool isPaused = false;
    VisitMotion(type, true, [&](auto&& tracks, int number) { isPaused = tracks.IsPaused(number); });
    return isPaused;
}

void SceneObject::RecordMotionKey(int type, float value, bool restart) {
    // Types of `shade`, the display state and the shaking have no branch here, so a key for 20 or
    // 24 is dropped.
    if (type < MotionTrackPlayer::kindCount)
        motions->RecordKey(type, value, restart);
    else if (type == opacityType)
        colours.RecordKey(MotionTrackSet::opacityChannel, value, restart);
    else if (type >= firstColourType && type < firstShadeType)
        colours.RecordKey(type - firstColourType, value, restart);
}

void SceneObject::BuildRecordedMotion(std::int32_t mode, std::int32_t uniform, const ValueCurve& timing) {
    // The mode and `uniform` reach only the motion player; the colour tracks share nothing but the
    // timing with it.
    motions->Sample(mode, uniform, timing);
    colours.StartAll(ValuePath::pathId, timing);
}

}  // namespace mirelane
