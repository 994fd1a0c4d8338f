#pragma once

#include "engine/scene/component.h"
#include "game/actors/face/face_frames.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Opens and closes the eyes of a portrait; the last frame is closed. By itself it blinks now and then,
/// sometimes twice.
class FaceBlink final : public Component, public FaceFrames {
public:
    FaceBlink() : FaceFrames(0.05f) {}

    float minimumInterval = 0.3f, maximumInterval = 3.5f;  // half the seconds between blinks

    void StartAuto();
    /// The next blink gets a new time.
    void Reschedule() { wait = NextInterval(); }
    void Open(bool immediate = false);
    void Close(bool immediate = false);
    void Step();

    /// Draws the seconds until the next blink.
    float NextInterval();

    static void Describe(auto& v) {
        v.Field("frameTime", &FaceBlink::frameTime);
        v.Field("minimumInterval", &FaceBlink::minimumInterval);
        v.Field("maximumInterval", &FaceBlink::maximumInterval);
    }

private:
    void StepAuto(float dt);
    void StepOpen(float dt) { StepTo(0, dt); }
    void StepClose(float dt) { StepTo(lastFrame, dt); }

    enum class Mode { Automatic, Open, Close } mode = Mode::Automatic;
    float wait = 0;        // until the next blink
    bool isQuick = false;  // it is the second one of two
};

}  // namespace mirelane
