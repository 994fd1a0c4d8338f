#pragma once

#include <vector>

#include "engine/interface/image.h"
#include "engine/tasks/task.h"
#include "game/foundation/prelude.h"

namespace mirelane {

struct FrameSequence {
    /// Two or more. A loop turns round in place of showing the last one.
    std::vector<Ref<Sprite>> frames;
    int framesPerImage = 1;  // in sixtieths of a second
    bool loop = false;
};

/// Flips an image through some sprites. It lives on an object of its own, which goes when it has stopped.
class FrameAnimator final : public Component {
public:
    FrameSequence sequence;
    /// The image that shows the frames; unless it is set, the one beside the animator.
    Ref<Image> target;
    /// Seconds that its next step takes, in place of the frame's; below 0 for none.
    float pendingStep = -1;
    /// Whatever the one who started the animator wants to keep with it.
    Ref<Object> tag;

    /// Plays at once, on a new object without a parent.
    static Ref<FrameAnimator> Attach(Image& target, FrameSequence sequence);
    /// Starts with the first frame.
    void Play();
    void Stop() { playing = false; }
    /// Goes on to the next frame, whatever the time.
    void StepFrame();

    static const std::vector<Ref<FrameAnimator>>& GetAll() { return live; }
    static bool IsLive(const Ref<FrameAnimator>& animator);

    void Awake() override;
    void OnDestroy() override;

private:
    Task<> Run();
    void Show(int frame);

    static inline std::vector<Ref<FrameAnimator>> live;

    Task<> run;
    bool playing = false;
    int frameIndex = 0;
    float frameElapsed = 0;
};

}  // namespace mirelane
