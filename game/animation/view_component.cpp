/*
 * Once a frame, in the late update, a view steps its animated colour parts and alpha factor, works
 * out the colour to be seen and writes it to its graphic or sprite. Awake finds that target and
 * takes over its colour; Start registers for the updates and OnDestroy ends them. The tweens of
 * DisplayAnim write into the same colour and factor, which the late update then shows.
 */
#include "game/animation/view_component.h"

#include "game/foundation/game_time.h"

namespace mirelane {
namespace {

const Registered<ViewComponent> registeredViewComponent;

constexpr int lateGroup = 1;

}  // namespace

ViewComponent* ParentView::Of(const Component& child) {
    // The component search is repeated only when the parent has changed.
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
    At(slots, slot) = std::move(animation);
    animating = true;
}

float ViewComponent::GetEffectiveScale() {
    ViewComponent* const above = parentView.Of(*this);
    // Works up through the parents until one has no view: alpha 0.5 and factor 1 under a parent
    // that comes to 0.5 give 0.25.
    return colour.a * alphaFactor * (above ? above->GetEffectiveScale() : 1);
}

void ViewComponent::Awake() {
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
    // The order must match the slot numbers that SetSlot takes.
    const std::array<float*, 5> values{&colour.r, &colour.g, &colour.b, &colour.a, &alphaFactor};
    bool running = false;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (!slots[i]) continue;
        *values[i] = slots[i]->Update(deltaTime);
        // The last value has been written by now, so dropping the slot leaves it in place.
        if (slots[i]->IsPlaying())
            running = true;
        else
            slots[i].reset();
    }
    return running;
}

void ViewComponent::OnLateUpdate(int) {
    // A step given beforehand serves one frame only; 0 or less means the frame's own time.
    const float given = std::exchange(nextDeltaTime, -1.0f);
    const bool slotsRun = StepSlots(given > 0 ? given : GameTime::DeltaTime());
    if (!slotsRun && !colourTween.IsPlaying() && !fadeTween.IsPlaying()) animating = false;

    ViewComponent* const above = parentView.Of(*this);
    // Ignoring the parent leaves out its colour's alpha and everything above it, but its
    // alphaFactor still counts.
    const Color seen = ignoreParentAlpha
                           ? colour.WithAlpha(colour.a * alphaFactor * (above ? above->alphaFactor : 1))
                           : GetEffectiveColour();
    if (graphic)
        graphic->color = seen;
    else if (sprite)
        sprite->color = seen;
}

void ViewComponent::OnDestroy() {
    // The tweens hold a reference to this view, so they must be killed before it goes.
    DisplayAnim::Stop(*this);
    UpdateDispatcher::RemoveLateUpdateHandler(lateGroup, this);
}

namespace DisplayAnim {

void PlayFade(ViewComponent& view, float alpha, float seconds) {
    // The target is white, so red, green and blue move to 1 along with the alpha.
    PlayColour(view, Color::White().WithAlpha(alpha), seconds);
}

void PlayColour(ViewComponent& view, Color colour, float seconds) {
    Stop(view);
    view.colourTween = Tweens::To<Color>(
        &view, [&view] { return view.colour; }, [&view](Color now) { view.colour = now; }, colour, seconds);
    view.colourTween.SetEase(Ease::Linear);
    view.animating = true;
}

void PlayMaterialFade(ViewComponent& view, float factor, float seconds, float delay) {
    // This ends a colour tween too, as PlayColour ends a material fade: starting one kind stops
    // the other.
    Stop(view);
    view.fadeTween = Tweens::To<float>(
        &view, [&view] { return view.alphaFactor; }, [&view](float now) { view.alphaFactor = now; }, factor,
        seconds);
    view.fadeTween.SetEase(Ease::Linear).SetDelay(delay);
    view.animating = true;
}

void Stop(ViewComponent& view) {
    view.colourTween.Kill();
    view.fadeTween.Kill();
}

}  // namespace DisplayAnim

}  // namespace mirelane
