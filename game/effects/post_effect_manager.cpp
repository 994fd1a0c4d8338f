#include "game/effects/post_effect_manager.h"

#include "game/actors/indexed_object_registry.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/platform/system_manager.h"

namespace mirelane {

static const Registered<PostEffectManager> registeredPostEffectManager;

void PostEffectManager::Describe(Description& d) { d.Field("overlay", &PostEffectManager::overlay); }

void PostEffectManager::Awake() {
    if (CheckInstance()) Story::effects = this;
}

void PostEffectManager::Start() {
    Require(GameMain::GetMainCameraRig(), *this, "the stage's camera")->renderHook =
        Bind(this, &PostEffectManager::OnCameraLateUpdate);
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
}

void PostEffectManager::StartMaskFade(const std::string& maskName, float softness, FadeStart start,
                                      float duration) {
    auto fade = std::make_unique<ScreenFadeMaterial>(GameApi::GetCameraStateFlag() ? "wipe-state" : "wipe");
    fade->SetSoftness(softness);
    Mask mask{*fade, ResourceEntry(maskName), {}};
    Begin({std::move(fade), std::move(mask)}, start, duration);
}

void PostEffectManager::Begin(Transition begun, FadeStart start, float duration) {
    TransitionMaterial& fade = *transition.emplace(std::move(begun)).fade;
    (fade.*start)(duration);
    fade.Update(0);  // for it may be seen before it first moves
    overlay->SetMaterial(fade.GetMaterial());
}

// Running.

void PostEffectManager::SetPendingReset() {
    if (transition) transition->proceeds = true;
}
void PostEffectManager::SkipTransition() {
    if (transition) transition->fade->StopFade();
}

void PostEffectManager::Step(float deltaTime) {
    using enum Transition::Step;
    if (!transition) return;
    auto& [fade, mask, step, needsPicture, proceeds] = *transition;
    if (step == Ended) return ReleaseEffect();
    if (step == Preparing) {
        if (mask && !mask->entry.IsReady()) return;
        if (mask) mask->fade.SetTexture(mask->entry.TakePicture(mask->decoded));  // all fades without one
        step = Waiting;
    }
    if (!proceeds) return;
    if (std::exchange(step, Running) == Waiting) ShowOverlay();
    fade->Update(deltaTime);
    if (fade->IsFading()) return;
    IndexedObjectRegistry::DetachHidden();
    step = Ended;
}

void PostEffectManager::ShowOverlay() {
    overlay->SetEnabled(true);
    IndexedObjectRegistry::RefreshAllVisibility();
}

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
    if (!screenTexture.GetTexture()) screenTexture.Create(SystemManager::GetWindowSize());
    return screenTexture.GetRenderTexture();
}

void PostEffectManager::OnCameraLateUpdate(CameraRig& rig) {
    // Its texture holds the last picture, even while the camera itself draws to the screen.
    const auto camera = rig.renderCamera;
    const Ref<Texture> picture =
        camera ? camera->ScreenTexture().GetTexture() : Ref<Texture>(rig.camera->target);
    const Ref<Material> look = camera && camera->target ? camera->target->GetMaterial() : nullptr;
    screenTexture.Blit(picture, look);
    if (transition && std::exchange(transition->needsPicture, false)) keptPicture.Blit(picture, look);
}

}  // namespace mirelane
