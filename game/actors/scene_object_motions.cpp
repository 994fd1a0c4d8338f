#include "game/actors/scene_object.h"

namespace mirelane {
namespace {

constexpr int motionTypeCount = 28, opacityType = 22;

// The display state and the shaking, in the words of the other tracks.

struct DisplayTracks {
    DisplayState& state;
    void Clear(int kind) const { state.SetAnimation(kind, {}); }
    void SetPaused(int kind, bool paused) const { state.SetAnimationPaused(kind, paused); }
    bool IsPlaying(int kind) const { return state.HasAnimation(kind); }
    bool IsPaused(int kind) const { return state.IsAnimationPaused(kind); }
};

struct ShakingTracks {
    TintSet& tint;
    void Clear(int channel) const { tint.Stop(channel, 0); }
    void SetPaused(int channel, bool paused) const { tint.SetPaused(channel, paused); }
    bool IsPlaying(int channel) const { return tint.IsRunning(channel); }
    bool IsPaused(int channel) const { return tint.IsPaused(channel); }
};

template <class Call>
bool AnyMotion(Call call) {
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
    if (type < 9)
        visit(*motions, type);
    else if (type >= 26)
        visit(ShakingTracks{*tint}, type - 26);
    else if (type >= 23)
        visit(DisplayTracks{displayState}, type - 23);
    else if (type == opacityType)
        visit(asks ? shade : colours, 4);
    else if (type >= 19)
        visit(shade, type - 19);
    else if (type >= 15)
        visit(colours, type - 15);
}

void SceneObject::StopMotion(int type) {
    if (type < 0) {
        AnyMotion([this](int any) { return StopMotion(any), false; });
        return;
    }
    VisitMotion(type, false, [](auto&& tracks, int number) { tracks.Clear(number); });
}

void SceneObject::SetMotionParam(int type, bool paused) {
    if (type < 0) {
        AnyMotion([&](int any) { return SetMotionParam(any, paused), false; });
        return;
    }
    VisitMotion(type, false, [&](auto&& tracks, int number) { tracks.SetPaused(number, paused); });
}

bool SceneObject::IsMotionPlaying(int type) {
    if (type < 0) return AnyMotion([this](int any) { return IsMotionPlaying(any); });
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
    if (type < MotionTrackPlayer::kindCount)
        motions->RecordKey(type, value, restart);
    else if (type == opacityType)
        colours.RecordKey(4, value, restart);
    else if (type >= 15 && type <= 18)
        colours.RecordKey(type - 15, value, restart);
}

void SceneObject::BuildRecordedMotion(std::int32_t mode, std::int32_t uniform, const ValueCurve& timing) {
    motions->Sample(mode, uniform, timing);
    colours.StartAll(ValuePath::pathId, timing);
}

}  // namespace mirelane
