#pragma once

#include <algorithm>

namespace mirelane {

/// Steps through the pictures of a portrait's eyes or mouth, from 0, the one at rest, to the last one.
struct FaceFrames {
    float frameTime;    // seconds
    int lastFrame = 0;  // 0 stands still

    int frame = 0;
    bool changed = false;  // in this step

protected:
    explicit FaceFrames(float frameTime) : frameTime(frameTime) {}

    /// Sends the face to one end: it is there after the next step, or after a time for each frame. A swing
    /// that follows goes on that way.
    void Head(int end, bool immediate) {
        rising = end > 0;
        timer = immediate ? 0 : frameTime;
        if (immediate) frame = end > 0 ? end - 1 : std::min(1, lastFrame);
    }
    void StepTo(int end, float dt) {
        if (frame == end || (timer -= dt) > 0) return;
        frame += frame < end ? 1 : -1;
        timer = frameTime;
        changed = true;
    }
    /// The next swing begins at once, and towards the last frame.
    void BeginSwing() {
        timer = 0;
        rising = true;
    }
    /// A step of the way to the last frame and back; true when the face is at rest again.
    bool Swing(float dt) {
        if ((timer -= dt) > 0) return false;
        timer += frameTime;  // what is too much counts for the next one
        changed = true;
        frame = std::clamp(frame + (rising ? 1 : -1), 0, lastFrame);
        if (rising ? frame < lastFrame : frame > 0) return false;
        rising = !rising;
        return rising;
    }

    float timer = 0;  // until the next frame
    bool rising = true;
};

}  // namespace mirelane
