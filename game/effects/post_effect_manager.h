#pragma once

#include "game/actors/resource_entry.h"
#include "game/core/story/story.h"
#include "game/effects/camera_rig.h"
#include "game/effects/screen_transition.h"

namespace mirelane {

/// Leads from one picture to the next: it keeps what was seen last, and lays that over the stage until the
/// new picture stands there. `PostEffectApi` is the way in.
///
/// A transition that was started waits until it is told to proceed. While there is one, no other starts.
class PostEffectManager final : public SingletonBehaviour<PostEffectManager>, public IStoryEffects {
public:
    /// Set by the scene: right above the stage, under the interface.
    Ref<RawImage> overlay;

    /// The kept picture comes, without a duration at once, and goes when the transition proceeds.
    void StartTransitionKind1(float duration) override;
    /// The kept picture fades away.
    void StartTransitionKind2(float duration) override;
    // The same through a mask: a picture out of the stage's archive. Its edge is hard for a softness of 0,
    // and for 1 as wide as the whole way.
    void SetupFadeMaterialIn(const std::string& maskName, float softness, float duration);
    void SetupFadeMaterial(const std::string& maskName, float softness, float duration);

    bool IsTransitionActive() override { return transition.has_value(); }
    /// Its mask is there; all that it waits for is to proceed.
    bool IsReady() const { return transition && transition->step != Transition::Step::Preparing; }
    /// It was told to, and is not over yet.
    bool HasProceeded() const { return transition && transition->proceeds; }
    void SetPendingReset() override;
    void SkipTransition() override;
    /// Ends the transition at once.
    void ReleaseEffect();
    /// The same, and blackens the kept picture.
    void ClearScreen();
    void Clear() override { ClearScreen(); }
    void Tick(float deltaTime);
    void Step(float deltaTime) override { Tick(deltaTime); }

    /// What the stage's camera saw last. It costs a copy in each frame, so those begin when it is first asked
    /// for.
    Ref<RenderTexture> GetScreenTexture();

    void Awake() override;
    void Start() override;
    void OnDisable() override { ReleaseEffect(); }
    static void Describe(Description& d);

private:
    struct Mask {
        ScreenFadeMaterial& fade;
        ResourceEntry entry;
        std::vector<Owned<Texture>> decoded;
    };
    struct Transition {
        std::unique_ptr<TransitionMaterial> fade;
        std::optional<Mask> mask;
        enum class Step { Preparing, Waiting, Running, Ended } step = Step::Preparing;
        bool needsPicture = true;
        bool proceeds = false;
    };
    using FadeStart = void (IScreenTransition::*)(float duration);

    bool CanStart() const { return overlay && !transition; }
    void StartColourFade(FadeStart start, float duration);
    void StartMaskFade(const std::string& maskName, float softness, FadeStart start, float duration);
    void Begin(Transition begun, FadeStart start, float duration);
    static ResourceEntry LoadMask(const std::string& maskName) { return ResourceEntry(maskName); }
    void Prepare();
    void UpdateVisibility(float deltaTime);
    void ShowOverlay();
    /// The camera's last picture, as the stage shows it.
    void CopyPicture(const CameraRig& rig, const RenderTextureHandle& into) const;
    void OnCameraLateUpdate(CameraRig& rig);

    std::optional<Transition> transition;
    Owned<Material> colourMaterial;  // the overlay's own
    Owned<Material> copyMaterial;
    RenderTextureHandle keptPicture{"kept picture"}, screenTexture{"mirrored screen"};
};

}  // namespace mirelane
