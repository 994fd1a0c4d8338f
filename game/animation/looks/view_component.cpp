/*
 * Works out the colour of each view once a frame and writes it to the picture on the same object.
 * Slots and the drivers of `DisplayAnim` change `colour` and `alphaFactor`; `LateUpdateStep` steps
 * the slots, multiplies in the parent's opacity and colours the picture. A view holds at most one
 * colour driver and one fade driver, and starting either stops both old ones.
 */
#include "game/animation/looks/view_component.h"

#include <concepts>

#include "game/animation/looks/colour_channels.h"
#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<ViewComponent> registeredViewComponent;

// Adding and removing the handler must name the same group.
constexpr int lateGroup = 1;

}  // namespace

ViewComponent* ParentView::Of(const Component& child) {
    // The component search runs only when the parent differs from the remembered one; a root has
    // null on both sides and gets no view.
    if (Transform* const now = child.transform->Parent(); parent.Get() != now) {
        parent = now;
        view = now ? now->GetComponent<ViewComponent>() : nullptr;
    }
    return view.Get();
}

void ViewComponent::SetColour(Color newColour) {
    colour = {Clamp01(newColour.r), Clamp01(newColour.g), Clamp01(newColour.b), Clamp01(newColour.a)};
}

void ViewComponent::SetSlot(int slot, std::optional<ValueAnimation> animation) {
    // The slots are numbered 0 to 4, in the order that `StepSlots` counts them.
    At(slots, slot) = std::move(animation);
    animating = true;
}

float ViewComponent::GetEffectiveScale() {
    ViewComponent* const above = parentView.Of(*this);
    // This climbs from parent to parent and ends at the first one without a view. Alpha 0.8 and
    // factor 0.5 under a parent of 0.5 give 0.2.
    return colour.a * alphaFactor * (above ? above->GetEffectiveScale() : 1);
}

void ViewComponent::Awake() {
    // An `Image` comes before a `RawImage`, and either before a sprite renderer. The view takes
    // over the picture's colour, so the first update doesn't change its look by itself.
    graphic = GetComponent<Image>();
    if (!graphic) graphic = GetComponent<RawImage>();
    sprite = GetComponent<SpriteRenderer>();
    if (graphic)
        colour = graphic->color;
    else if (sprite)
        colour = sprite->color;
}

void ViewComponent::Start() { UpdateDispatcher::AddLateUpdateHandler(lateGroup, this, true); }

bool ViewComponent::StepSlots(float deltaTime) {
    bool running = false;
    for (int channel = 0; auto& slot : slots)
        running |= StepSlot(slot, ColourChannel::Of(colour, alphaFactor, channel++), deltaTime);
    return running;
}

void ViewComponent::LateUpdateStep() {
    // A given step counts for one update only; 0 or less means the frame's own time.
    const float given = std::exchange(nextDeltaTime, -1.0f);
    const bool slotsRun = StepSlots(given > 0 ? given : GameTime::DeltaTime());
    if (!slotsRun && !colourAnimator && !fadeAnimator) animating = false;

    ViewComponent* const above = parentView.Of(*this);
    // Under a parent with alpha 0.5 and factor 0.8, a full view that ignores the parent's alpha
    // shows at 0.8; otherwise it shows at 0.4, times whatever is above the parent.
    const Color seen = ignoreParentAlpha
                           ? colour.WithAlpha(colour.a * alphaFactor * (above ? above->alphaFactor : 1))
                           : GetEffectiveColour();
    if (graphic)
        graphic->color = seen;
    else if (sprite)
        sprite->color = seen;
}

void ViewComponent::OnDestroy() {
    DisplayAnim::Stop(*this);
    UpdateDispatcher::RemoveLateUpdateHandler(lateGroup, this);
}

namespace DisplayAnim {

namespace {

template <class Driver, class Value>
Ref<Driver> PlaySteps(ViewComponent& view, Ref<Driver>& held, Value start,
                      Value (ViewComponent::*apply)(Value), std::vector<TweenStep<Value>> steps, int loops,
                      float delay) {
    // This has to come before the new driver is stored in `held`, or it would stop that one too.
    Stop(view);
    for (auto& step : steps)
        step.apply = [to = Ref<ViewComponent>(&view), apply](Value value) { return (*to.*apply)(value); };
    const char* const suffix = std::same_as<Value, Color> ? " colour" : " fade";
    Driver& driver = Driver::New(view.gameObject->name + suffix, start, delay);
    // The driver's object becomes a child of the view's own, and so belongs to its branch of the
    // scene.
    driver.transform->SetParent(view.transform);
    view.animating = true;
    return held = &driver.SetSteps(steps).Play(loops);
}

}  // namespace

Ref<SpriteColourAnimator> PlayFade(ViewComponent& view, float alpha, float seconds, int loops, float delay) {
    return PlayColourSteps(view, {{.target = Color::White(), .level = alpha, .duration = seconds}}, loops,
                           delay);
}

Ref<SpriteColourAnimator> PlayColour(ViewComponent& view, Color colour, float seconds, int loops,
                                     float delay) {
    return PlayColourSteps(view, {{.target = colour, .duration = seconds}}, loops, delay);
}

Ref<MaterialFadeAnimator> PlayMaterialFade(ViewComponent& view, float factor, float seconds, int loops,
                                           float delay) {
    // The colour keeps its value, but a colour driver that is still running ends here as well.
    return PlayFadeSteps(view, {{.target = factor, .duration = seconds}}, loops, delay);
}

Ref<SpriteColourAnimator> PlayColourSteps(ViewComponent& view, std::vector<SpriteColourStep> steps, int loops,
                                          float delay) {
    // The current colour is copied as the start when this call is made, before the old drivers are
    // stopped.
    return PlaySteps(view, view.colourAnimator, view.colour, &ViewComponent::ApplyColour, std::move(steps),
                     loops, delay);
}

Ref<MaterialFadeAnimator> PlayFadeSteps(ViewComponent& view, std::vector<MaterialFadeStep> steps, int loops,
                                        float delay) {
    return PlaySteps(view, view.fadeAnimator, view.alphaFactor, &ViewComponent::ApplyAlphaFactor,
                     std::move(steps), loops, delay);
}

void Stop(ViewComponent& view) {
    // The field is emptied before the driver stops, so the view no longer refers to it by then.
    // Slots aren't touched, and `animating` is left for the next `LateUpdateStep` to settle.
    if (const auto driver = std::exchange(view.colourAnimator, {})) driver->Stop();
    if (const auto driver = std::exchange(view.fadeAnimator, {})) driver->Stop();
}

}  // namespace DisplayAnim

}  // namespace mirelane
