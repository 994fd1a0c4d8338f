/*
 * Moves a portrait's mouth by one of four states, each of which picks a way of stepping through
 * FaceFrames. Enter is where the state changes, and it replaces the voice along with it, so a
 * voice is held only in the Voice state. There Step looks up the level for the time that has
 * passed and swings the mouth or closes it; when the voice ends or loses its channel, the state
 * becomes Closed.
 */
#include "game/actors/face/lip_sync.h"

#include "game/audio/audio_system.h"
#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<LipSync> registeredLipSync;

/// Anything quieter is a pause between words.
constexpr int quietLevel = 5;

}  // namespace

void LipSync::Enter(State next, Voice newVoice) {
    state = next;
    voice = std::move(newVoice);
}

void LipSync::SetVoice(Voice newVoice) {
    if (!newVoice) return Close();
    Enter(State::Voice, std::move(newVoice));
    voiceTime = 0;
}

void LipSync::StartTalking() { Enter(State::Talking); }

void LipSync::Open(bool immediate) {
    Enter(State::Open);
    Head(lastFrame, immediate);
}

void LipSync::Close(bool immediate) {
    Enter(State::Closed);
    Head(0, immediate);
}

void LipSync::Step() {
    // Cleared before the early return, so that a mouth without frames doesn't keep reporting an
    // old change.
    changed = false;
    if (lastFrame <= 0) return;
    const float dt = GameTime::DeltaTime();
    switch (state) {
        case State::Talking: return StepFrame(dt);
        case State::Voice: return UpdateFromVoice(dt);
        case State::Open: return StepOpen(dt);
        case State::Closed: return StepHold(dt);
    }
}

void LipSync::UpdateFromVoice(float dt) {
    const auto channel = AudioSystem::GetChannel(voice->id);
    if (!channel || channel->clipInfo != voice) return Close();  // somebody else may speak there by now
    channel->autoPlay = true;
    voiceTime += dt;

    // A rate that is no time at all is that of a damaged voice.
    const float rate = static_cast<float>(voice->levelRate);
    // The rate counts sixtieths of a second for each level: at a rate of 3, half a second gives
    // 0.5 * 60 / 3 = level 10. A rate of zero gives the place behind the last level, which ends
    // the voice.
    const float place = rate > 0 ? voiceTime * 60 / rate : static_cast<float>(voice->levels.size());
    const bool isOver = place >= static_cast<float>(voice->levels.size());
    // Close sets `voice` to null. What is needed of it must be read before, and `isOver` keeps the
    // next line from touching it.
    if (isOver) Close();
    const bool speaks = !isOver && voice->levels[static_cast<std::size_t>(place)] > quietLevel;
    // A level of exactly 5 is still quiet. After a pause the swing goes on from the frame that the
    // closing mouth has reached.
    speaks ? StepFrame(dt) : StepHold(dt);
}

}  // namespace mirelane
