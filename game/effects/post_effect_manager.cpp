/*
 * Lays the stage's last picture over it and fades that picture in or out while the stage changes
 * beneath. Each start builds one Transition through Begin; the camera's hook then fills
 * keptPicture once for it, and Tick leads it from Preparing over Waiting and Running to Ended. It
 * leaves Waiting only after SetPendingReset. While it lives the overlay wears the fade's material,
 * and ReleaseEffect puts colourMaterial back.
 */
#include "game/effects/post_effect_manager.h"

#include "game/actors/indexed_object_registry.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/platform/system_manager.h"
#include "game/resources/shader_registry.h"

namespace mirelane {

static const Registered<PostEffectManager> registeredPostEffectManager;

void PostEffectManager::Describe(Description& d) { d.Field("overlay", &PostEffectManager::overlay); }

void PostEffectManager::Awake() {
    if (CheckInstance()) Story::effects = this;
}

void PostEffectManager::Start() {
    copyMaterial = MakeOwned<Material>(ShaderRegistry::Get("copy"));
    Require(GameMain::GetMainCameraRig(), *this, "the stage's camera")->renderHook =
        Bind(this, &PostEffectManager::OnCameraLateUpdate);
    // Without an overlay CanStart refuses every transition, so nothing below is needed. The hook
    // is set before this, because GetScreenTexture works without an overlay too.
    if (!overlay) return;
    const Vector2 size = SystemManager::GetWindowSize();
    keptPicture.Create(size);
    overlay->texture = keptPicture.GetTexture();
    overlay->Rectangle().SetSize(size);
    colourMaterial = MakeOwned<Material>(*overlay->GetMaterial());  // a copy, for others may draw with that
    overlay->SetMaterial(colourMaterial);
}

// Starting.

void PostEffectManager::StartTransitionKind1(float duration) {
    if (!CanStart()) return;
    StartColourFade(&IScreenTransition::FadeIn, duration);
    // Seen at once, while the other starts leave the overlay hidden until UpdateVisibility first
    // runs.
    ShowOverlay();
}
void PostEffectManager::StartTransitionKind2(float duration) {
    if (CanStart()) StartColourFade(&IScreenTransition::FadeOut, duration);
}
void PostEffectManager::SetupFadeMaterialIn(const std::string& maskName, float softness, float duration) {
    if (CanStart()) StartMaskFade(maskName, softness, &IScreenTransition::FadeIn, duration);
}
void PostEffectManager::SetupFadeMaterial(const std::string& maskName, float softness, float duration) {
    if (CanStart()) StartMaskFade(maskName, softness, &IScreenTransition::FadeOut, duration);
}

void PostEffectManager::StartColourFade(FadeStart start, float duration) {
    GameApi::ApplyCameraState(GameApi::GetCameraStateFlag());
    Begin({std::make_unique<ColourFadeMaterial>(Ref<Material>(colourMaterial)), {}}, start, duration);
    colourMaterial->SetFloat(MaterialValue::Amount, 1);
}

void PostEffectManager::StartMaskFade(const std::string& maskName, float softness, FadeStart start,
                                      float duration) {
    auto fade = std::make_unique<ScreenFadeMaterial>(GameApi::GetCameraStateFlag() ? "wipe-state" : "wipe");
    fade->SetSoftness(softness);
    // The mask keeps a reference to the fade. It stays good after the move below, which hands on
    // the pointer and leaves the object where it is.
    Mask mask{*fade, LoadMask(maskName), {}};
    Begin({std::move(fade), std::move(mask)}, start, duration);
}

// Callers ask CanStart first, for the overlay is used unchecked and a running transition would be
// replaced.
void PostEffectManager::Begin(Transition begun, FadeStart start, float duration) {
    TransitionMaterial& fade = *transition.emplace(std::move(begun)).fade;
    (fade.*start)(duration);
    fade.Update(0);  // for it may be seen before it first moves
    overlay->SetMaterial(fade.GetMaterial());
}

// Running.

void PostEffectManager::SetPendingReset() {
    // May come while the mask still loads: the flag is kept, and Tick acts on it once the
    // transition is ready.
    if (transition) transition->proceeds = true;
}
void PostEffectManager::SkipTransition() {
    // Stops the fade alone. The transition stays until it has been told to proceed and Tick has
    // ended it.
    if (transition) transition->fade->StopFade();
}

// One call can pass several steps: without a mask, a transition that was already told to proceed
// goes from Preparing to Running at once. The end takes two calls, one that finds the fade over
// and sets Ended, and the next that releases it.
void PostEffectManager::Tick(float deltaTime) {
    if (!transition) return;
    if (transition->step == Transition::Step::Ended) return ReleaseEffect();
    if (!IsReady()) Prepare();
    if (IsReady() && transition->proceeds) UpdateVisibility(deltaTime);
}

void PostEffectManager::Prepare() {
    if (auto& mask = transition->mask) {
        // The step stays at Preparing, so the next Tick asks again.
        if (!mask->entry.IsReady()) return;
        mask->fade.SetTexture(mask->entry.TakePicture(mask->decoded));  // all fades without one
    }
    transition->step = Transition::Step::Waiting;
}

void PostEffectManager::UpdateVisibility(float deltaTime) {
    using enum Transition::Step;
    // The exchange gives the former step, so the overlay is switched on in the first run only.
    if (std::exchange(transition->step, Running) == Waiting) ShowOverlay();
    transition->fade->Update(deltaTime);
    if (transition->fade->IsFading()) return;
    // Comes while the overlay is still on, since the release waits for the next Tick.
    IndexedObjectRegistry::DetachHidden();
    transition->step = Ended;
}

void PostEffectManager::ShowOverlay() {
    overlay->SetEnabled(true);
    IndexedObjectRegistry::RefreshAllVisibility();
}

// Also called when no transition is there, by OnDisable and ClearScreen; then it just resets the
// overlay. Afterwards a new one can start.
void PostEffectManager::ReleaseEffect() {
    transition.reset();
    if (!overlay) return;
    overlay->SetMaterial(colourMaterial);
    overlay->SetEnabled(false);
}

void PostEffectManager::ClearScreen() {
    keptPicture.Clear(Color::Black());
    ReleaseEffect();
}

// Pictures.

Ref<RenderTexture> PostEffectManager::GetScreenTexture() {
    // Creating the texture is what turns the copies in OnCameraLateUpdate on, for a blit into an
    // empty handle does nothing. The first copy is made here, so that the caller needn't wait a
    // frame for a picture.
    if (!screenTexture.GetTexture()) {
        screenTexture.Create(SystemManager::GetWindowSize());
        if (const auto rig = GameMain::GetMainCameraRig()) CopyPicture(*rig, screenTexture);
    }
    return screenTexture.GetRenderTexture();
}

void PostEffectManager::OnCameraLateUpdate(CameraRig& rig) {
    CopyPicture(rig, screenTexture);
    // Taken once, at the camera's first pass after Begin. Later passes must not replace it, or the
    // new stage would overwrite the picture that covers it.
    if (transition && std::exchange(transition->needsPicture, false)) CopyPicture(rig, keptPicture);
}

void PostEffectManager::CopyPicture(const CameraRig& rig, const RenderTextureHandle& into) const {
    // Its texture holds the last picture, even while the camera itself draws to the screen.
    const auto camera = rig.renderCamera;
    const Ref<Texture> picture =
        camera ? camera->ScreenTexture().GetTexture() : Ref<Texture>(rig.camera->target);
    // Where an image shows the camera's picture, its material is used, so that the copy looks as
    // the stage does; otherwise the plain one.
    into.Blit(picture,
              camera && camera->target ? camera->target->GetMaterial() : Ref<Material>(copyMaterial));
}

}  // namespace mirelane
