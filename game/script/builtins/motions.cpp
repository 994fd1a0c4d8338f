/*
 * Runs the script's calls that read, set and animate the colours and motions of actors. Where a
 * call looks up a single actor, an empty slot makes it do nothing or read 0. An animation starts
 * from the value that the actor has at that moment, so a new one can take over from another
 * midway. For a way through several values, the keys are recorded first, and PlayRecordedMotion
 * then builds the motion out of them.
 */
#include "game/script/builtins/motions.h"

#include "game/animation/looks/colour_channels.h"
#include "game/core/game_api.h"
#include "game/script/builtins/stage_access.h"

namespace mirelane {
namespace {

/// Null for a number that is no channel.
float* ChannelOf(MotionTrackSet& colours, int channel) {
    // Points into the actor's own colours, so writing through it changes the actor directly. The
    // check has to come before the cast, which would turn a number below 0 into a huge index.
    return MotionTrackSet::IsChannel(channel) ? &colours.ValueOf(static_cast<std::size_t>(channel)) : nullptr;
}

}  // namespace

float GetObjectColour::Execute(int slot, int channel) {
    const auto actor = ActorAt(slot);
    const float* value = actor ? ChannelOf(actor->colours, channel) : nullptr;
    if (!value) return 0;
    // For the alpha the script gets what the node makes of alpha and opacity together, not the
    // stored number. Reading it therefore also writes both to the node.
    if (channel != ColourChannel::alpha) return *value;
    // The node would only take these over late in the frame.
    actor->node->SetAlpha(actor->colours.colour.a);
    actor->node->SetAlphaFactor(actor->colours.opacity);
    return actor->node->GetEffectiveScale();
}

void SetObjectColourBase::Execute(int slot, int channel, float value) {
    const auto actor = ActorAt(slot);
    // This is the actor's own value. For the alpha, GetObjectColour may give another one, as the
    // opacity plays into that.
    if (float* own = actor ? ChannelOf(actor->colours, channel) : nullptr) *own = value;
}

void AnimateObjectColour::Execute(int slot, int channel, float delay, float duration, int, int easing,
                                  int mode, float to, float opacity, float parameter) {
    const auto actor = ActorAt(slot);
    if (!actor) return;
    const bool isOpacity = channel == MotionTrackSet::opacityChannel;
    // Taken through the script's own getter, so a change of the alpha sets out from the effective
    // value.
    const float from = GetObjectColour::Execute(slot, channel);
    // The opacity alone uses `opacity` as its target and passes the parameter on; the other
    // channels go to `to` with a parameter of 0.
    if (auto animation = AnimationTo(isOpacity ? opacity : to, from, easing, mode, isOpacity ? parameter : 0,
                                     duration, delay))
        actor->ApplyColourTrackA(channel, std::move(animation));
}

void StopObjectColourTrack::Execute(int slot, int channel, int) {
    IndexedObjectRegistry::ForActors(slot, [channel](SceneObject& actor) { actor.colours.Clear(channel); });
}

void PlayObjectMotionPreset::Execute(int slot, int channel, bool) {
    // Types of motions, in the order of the channels: channel 3, the alpha, ends type 18, and
    // channel 4, the opacity, ends 22 and not 19.
    constexpr std::array types{15, 16, 17, 18, 22};
    const auto actor = ActorAt(slot);
    if (actor && channel >= 0 && channel < std::ssize(types)) actor->StopMotion(At(types, channel));
}

void AnimateObjectTransform::Execute(int slot, int component, float delay, float duration, int loops,
                                     int easing, int mode, float to, float parameter) {
    const auto actor = ActorAt(slot);
    // The component has to be checked before ValueOf reads the motions with it.
    if (!actor || component < 0 || component >= MotionTrackPlayer::kindCount) return;
    if (auto animation = AnimationTo(to, actor->motions->ValueOf(component), easing, mode, parameter,
                                     duration, delay, loops))
        actor->ApplyMotion(component, std::move(animation));
}

void PlayObjectMotion::Execute(int slot, int type, bool) {
    if (const auto actor = ActorAt(slot)) actor->StopMotion(type);
}
void SetObjectMotionParam::Execute(int slot, int type, bool paused) {
    if (const auto actor = ActorAt(slot)) actor->SetMotionParam(type, paused);
}
Flow WaitObjectMotion::Execute(int slot, int type) {
    const bool moves =
        IndexedObjectRegistry::IsMotionPlaying(slot, type) || (slot < 0 && GameApi::IsEffectActive(type));
    return moves ? Flow::Retry : Flow::Next;
}

void RecordObjectMotionKey::Execute(int slot, int type, float value, int restart) {
    // Only a 1 restarts; any other number, 2 for instance, does not.
    if (const auto actor = ActorAt(slot)) actor->RecordMotionKey(type, value, restart == 1);
}
void PlayRecordedMotion::Execute(int slot, int mode, int uniform) {
    // A curve that was set before a save is unknown after it. Then he is where his way ends with the next
    // step.
    const ValueCurve atOnce(0.001f, 0);
    // The shared curve is read now, so a script has to set it before this call.
    if (const auto actor = ActorAt(slot))
        actor->BuildRecordedMotion(mode, uniform, GameApi::GetSharedCurve().value_or(atOnce));
}

}  // namespace mirelane
