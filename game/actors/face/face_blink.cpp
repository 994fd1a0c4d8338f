/*
 * Runs the blinking of a portrait's eyes over the frame stepping of FaceFrames. Step hands the
 * frame's time to the mode that StartAuto, Open or Close has set. In the automatic mode a wait and
 * a swing to the closed frame and back take turns, and the end of a swing draws the next wait.
 */
#include "game/actors/face/face_blink.h"

#include "engine/base/random.h"
#include "game/foundation/game_time.h"

namespace mirelane {

static const Registered<FaceBlink> registeredFaceBlink;

float FaceBlink::NextInterval() {
    // A quick blink can't follow a quick one, so no more than two come in close succession.
    isQuick = !isQuick && RandomRange(0, 4) == 0;
    // With the defaults a quick blink waits 0.05 * 1.5 = 0.075 seconds, any other between 2 * 0.3
    // = 0.6 and 2 * 3.5 = 7.
    return isQuick ? frameTime * 1.5f : 2 * RandomRange(minimumInterval, maximumInterval);
}

void FaceBlink::StartAuto() {
    mode = Mode::Automatic;
    Reschedule();
}

void FaceBlink::Open(bool immediate) {
    mode = Mode::Open;
    // An immediate Head stops one frame short of the end, so that the next Step still makes a move
    // and sets `changed`.
    Head(0, immediate);
    if (immediate) isQuick = false;
}

void FaceBlink::Close(bool immediate) {
    mode = Mode::Close;
    Head(lastFrame, immediate);
    if (immediate) isQuick = false;
}

void FaceBlink::Step() {
    changed = false;
    if (lastFrame <= 0) return;
    const float dt = GameTime::DeltaTime();
    switch (mode) {
        case Mode::Automatic: return StepAuto(dt);
        case Mode::Open: return StepOpen(dt);
        case Mode::Close: return StepClose(dt);
    }
}

void FaceBlink::StepAuto(float dt) {
    // During a swing `wait` stays at zero or below, which is what leads the following steps to
    // Swing until the eyes are open again.
    if (wait > 0) {
        wait -= dt;
        if (wait <= 0) BeginSwing();
    } else if (Swing(dt)) {
        Reschedule();
    }
}

}  // namespace mirelane
