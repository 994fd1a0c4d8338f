#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"

namespace mirelane {

struct UiSpriteFrame {
    Ref<Sprite> sprite;
    float duration = 1.0f / 60;

    static void Describe(auto& v) {
        v.Field("sprite", &UiSpriteFrame::sprite);
        v.Field("duration", &UiSpriteFrame::duration);
    }
};

/// Plays a few sprites on an image. Its owner steps it once a frame.
class UiSpriteAnimator {
public:
    std::vector<UiSpriteFrame> frames;
    Ref<Image> image;
    int loops = 0;  // passes after the first one; below 0 for ever

    bool paused = false;
    float elapsedTime = 0;  // played since it began, over all passes

    /// Shows the first frame at once. Does nothing without frames or an image.
    void Play() { BuildFrames(loops); }
    void BuildFrames(int passesToFollow);
    /// The image keeps its sprite.
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing; }
    void Update();

    static void Describe(auto& v) {
        v.Field("frames", &UiSpriteAnimator::frames);
        v.Field("image", &UiSpriteAnimator::image);
        v.Field("loops", &UiSpriteAnimator::loops);
    }

private:
    bool playing = false;
    int loopsLeft = 0;
    std::size_t current = 0;
    float timeLeft = 0;  // of the current frame
};

}  // namespace mirelane
