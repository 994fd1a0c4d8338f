#pragma once

#include <vector>

#include "game/screens/opening/skippable_screen.h"

namespace mirelane {

/// Shows a framed picture between two backdrops, for a time or until the player has seen enough.
class TimedPictureScreen final : public SkippableScreen {
public:
    /// How many pictures are shown, the image's own first.
    static inline int PictureCount = 1;

    Ref<UiItemAddon> frame, picture;
    /// By the picture's number; the first is not used.
    std::vector<Ref<Sprite>> sprites;
    float fadeTime = 0.5f;
    /// With none it stays until it is skipped.
    float displayTime = 3;
    float swapDelay = 1.0f / 12;

    bool Skip() override;
    void Tick(float deltaTime) override;
    void Awake() override;
    static void Describe(Description& d);

private:
    enum class Stage { Open, Opening, Show, FadingOut, Swap, Closing, Final, Finished };

    void StepShow();
    void StepSwap();
    void StartTimer();

    int index = 0;  // how many pictures are through
};

class TimedPictureScreenInput final : public ControllerGroup<TimedPictureScreen> {};

}  // namespace mirelane
