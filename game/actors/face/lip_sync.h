#pragma once

#include "engine/scene/component.h"
#include "game/actors/face/face_frames.h"
#include "game/audio/audio_clip_info.h"

namespace mirelane {

/// Moves the mouth of a portrait; the last frame is wide open. It follows the levels of a voice, and lets the
/// voice begin as soon as it is loaded.
class LipSync final : public Component, public FaceFrames {
public:
    using Voice = std::shared_ptr<const AudioClipInfo>;

    LipSync() : FaceFrames(0.1f) {}

    /// Null closes the mouth.
    void SetVoice(Voice newVoice);
    /// The mouth opens and closes for as long as nobody says otherwise.
    void StartTalking();
    void Open(bool immediate = false);
    void Close(bool immediate = false);
    void CloseNow() { Close(true); }
    void Step();

    static void Describe(auto& v) { v.Field("frameTime", &LipSync::frameTime); }

private:
    enum class State { Talking, Voice, Open, Closed };

    void Enter(State next, Voice newVoice = nullptr);
    void UpdateFromVoice(float dt);
    void StepFrame(float dt) { Swing(dt); }
    void StepOpen(float dt) { StepTo(lastFrame, dt); }
    /// Closes the mouth, and keeps it closed.
    void StepHold(float dt) { StepTo(0, dt); }

    State state = State::Closed;
    Voice voice;
    float voiceTime = 0;
};

}  // namespace mirelane
