#pragma once

#include "engine/interface/image.h"
#include "engine/pictures/renderer.h"
#include "game/animation/step_driver.h"
#include "game/animation/value_animation.h"
#include "game/foundation/update_dispatcher.h"

namespace mirelane {

class ViewComponent;

/// The view on an object's parent, looked up only when it has got another parent.
class ParentView {
public:
    /// Null when there is none.
    ViewComponent* Of(const Component& child);

private:
    Ref<Transform> parent;
    Ref<ViewComponent> view;
};

/// The colour of a thing on the screen, and how much can be seen of it: its own opacity times that of the
/// view on its parent. Once a frame it colours the picture beside it.
class ViewComponent final : public Component, public ILateUpdateHandler {
public:
    Color colour;
    /// Comes on top of the colour's alpha: what appears and disappears fades this.
    float alphaFactor = 1;
    /// Of the parent's view only that factor counts.
    bool ignoreParentAlpha = false;

    // These hold the values within 0 and 1.
    void SetColour(Color newColour);
    void SetAlpha(float alpha) { colour.a = Clamp01(alpha); }
    void SetAlphaFactor(float factor) { alphaFactor = Clamp01(factor); }

    // These take any value, and answer what they stored.
    Color ApplyColour(Color newColour) { return colour = newColour; }
    float ApplyAlphaFactor(float factor) { return alphaFactor = factor; }

    /// Moves one of its values: red, green, blue, alpha, or the alpha factor.
    void SetSlot(int slot, std::optional<ValueAnimation> animation);
    /// Seconds that the next step of these takes, in place of the frame's; below 0 for none.
    float nextDeltaTime = -1;
    /// Something moves its values: a slot, or what DisplayAnim started.
    bool animating = false;

    /// The opacity that results, whatever `ignoreParentAlpha` says.
    float GetEffectiveScale();
    Color GetEffectiveColour() { return colour.WithAlpha(GetEffectiveScale()); }

    /// Steps the slots and colours the picture.
    void LateUpdateStep();

    void Awake() override;
    void Start() override;
    void OnLateUpdate(int) override { LateUpdateStep(); }
    void OnDestroy() override;
    static void Describe(auto& v) {
        v.Field("alphaFactor", &ViewComponent::alphaFactor);
        v.Field("ignoreParentAlpha", &ViewComponent::ignoreParentAlpha);
    }

    // What DisplayAnim started.
    Ref<SpriteColourAnimator> colourAnimator;
    Ref<MaterialFadeAnimator> fadeAnimator;

private:
    bool StepSlots(float deltaTime);

    Ref<Graphic> graphic;
    Ref<SpriteRenderer> sprite;
    std::array<std::optional<ValueAnimation>, 5> slots;
    ParentView parentView;
};

/// A view as a link in the chain of opacities; it has nothing to do with time.
using TimeScaleNode = ViewComponent;

/// Fades and colours views. Each of these stops what ran on the view before, starts from the value that the
/// view has now, and first moves it a frame later or after the delay. `loops` are further passes, below 0
/// without end. A view that is switched off stays as it is then.
namespace DisplayAnim {

/// The colour turns white, with that alpha.
Ref<SpriteColourAnimator> PlayFade(ViewComponent& view, float alpha, float seconds, int loops = 0,
                                   float delay = 0);
Ref<SpriteColourAnimator> PlayColour(ViewComponent& view, Color colour, float seconds, int loops = 0,
                                     float delay = 0);
/// Only the view's alpha factor changes.
Ref<MaterialFadeAnimator> PlayMaterialFade(ViewComponent& view, float factor, float seconds, int loops = 0,
                                           float delay = 0);
// The steps need no `apply`.
Ref<SpriteColourAnimator> PlayColourSteps(ViewComponent& view, std::vector<SpriteColourStep> steps,
                                          int loops = 0, float delay = 0);
Ref<MaterialFadeAnimator> PlayFadeSteps(ViewComponent& view, std::vector<MaterialFadeStep> steps,
                                        int loops = 0, float delay = 0);
void Stop(ViewComponent& view);

}  // namespace DisplayAnim

}  // namespace mirelane
