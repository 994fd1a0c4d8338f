/*
 * Runs one pass of a picture as a single sequence: a move across the frame, with a fade at each
 * end. The image is enabled only from the start of a pass to its end, while `showing` already
 * drops when the fade-out begins, so that a successor can overlap.
 */
#include "game/screens/common/pan_pass.h"

#include "engine/motion/transform_tweens.h"

namespace mirelane {

void PanPass::Awake() {
    imageHolder = RequireComponent<UiItemAddon>(*this);
    rect = RequireComponent<RectTransform>(*this);
    image = RequireComponent<Image>(*this);
    image->SetEnabled(false);
}

Tween PanPass::Pass(Vector2 overflow, int turn) {
    sequence.Kill();  // its end would hide the picture in the middle of the new pass
    // The way is centred on the frame: an overflow of 200 runs from -100 to 100 on turn 0, and
    // from 100 to -100 on turn 1.
    const Vector2 start = overflow * (turn % 2 ? 0.5f : -0.5f);
    rect->SetAnchoredPosition(start);
    const auto fade = [this](float from, float to) {
        // The getter gives a fixed value, so a fade doesn't depend on the alpha that an earlier
        // pass left.
        return Tweens::Float([from] { return from; }, Bind(this, &PanPass::SetAlpha), to, fadeTime);
    };
    return sequence =
               Sequence()
                   .Insert(0, Tweens::AnchoredPosition(*rect, -start, panTime).SetEase(Ease::InOutSine))
                   .Insert(0, fade(0, 1))
                   .Insert(panTime - fadeTime, fade(1, 0).OnStart(Bind(this, &PanPass::OnFadeOutStart)))
                   .OnStart(Bind(this, &PanPass::OnPanStart))
                   .OnComplete(Bind(this, &PanPass::OnPanComplete))
                   .LinkTo(gameObject);
}

void PanPass::OnPanStart() {
    showing = true;
    image->SetEnabled(true);
}

void PanPass::Stop() {
    sequence.Kill(true);
    image->SetEnabled(false);
    showing = false;
}

}  // namespace mirelane
