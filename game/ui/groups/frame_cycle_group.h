#pragma once

#include <string>
#include <vector>

#include "engine/interface/image.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// The window to look at while the game is busy: a picture that flickers, until another window is open.
class FrameCycleGroup final : public UiItemGroup {
public:
    Ref<Image> image;
    /// The cycle turns round in place of showing the last one.
    std::vector<Ref<Sprite>> frames;
    float fadeDuration = 1.0f / 6, frameInterval = 0.2f;  // seconds
    /// The class of the window that takes its place.
    std::string successor = "UiScreenG";

    void FadeIn();
    void FadeOut();
    void StepFrames();

    void NotifyAllItems() override;
    void Initialise() override;
    void BindCanvas() override;
    void Release() override { FadeOut(); }
    static void Describe(Description& d);

private:
    Ref<ViewComponent> imageView;
    float elapsed = 0;
    int frameIndex = 0;
};

}  // namespace mirelane
