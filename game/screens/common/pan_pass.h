#pragma once

#include "engine/motion/sequence.h"
#include "engine/scene/transform.h"
#include "game/actors/views/interface_views.h"

namespace mirelane {

/// Base of pictures that pass slowly behind a frame which is smaller than they are: each fades in at one end
/// of its way and out at the other. It needs a UiItemAddon beside it, and is not seen between its passes.
class PanPass : public Component {
public:
    // In seconds: the whole pass, and each of its two fades.
    float panTime = 15, fadeTime = 1;
    /// From the start of a pass until it begins to fade out, when the next picture may come.
    bool showing = false;

    /// The running pass, from its beginning.
    void Restart() { sequence.Restart(); }
    /// Ends the running pass at once.
    void Stop();
    void SetAlpha(float alpha) { imageHolder->node->SetAlphaFactor(alpha); }

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("panTime", &PanPass::panTime);
        v.Field("fadeTime", &PanPass::fadeTime);
    }

protected:
    /// Begins a pass, in place of a running one. `overflow` is how much larger than its frame the picture is,
    /// along the axis of the pass. On even turns it moves right or up, on odd ones the other way.
    Tween Pass(Vector2 overflow, int turn);

    Ref<UiItemAddon> imageHolder;
    Ref<RectTransform> rect;

private:
    void OnPanStart();
    void OnFadeOutStart() { showing = false; }
    void OnPanComplete() { image->SetEnabled(false); }

    Ref<Image> image;
    Tween sequence;
};

}  // namespace mirelane
