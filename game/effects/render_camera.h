#pragma once

#include "engine/interface/image.h"
#include "engine/pictures/camera.h"
#include "game/animation/looks/material_view.h"
#include "game/core/system_core.h"
#include "game/effects/render_texture_handle.h"
#include "game/foundation/update_dispatcher.h"

namespace mirelane {

/// Lets its camera draw to the screen, or into a picture that the interface shows, and keeps a frame when
/// asked.
class RenderCamera final : public Component, public IScreenCamera {
public:
    Ref<RawImage> target;  // shows the picture
    bool renderToTexture = false;
    /// On its own object: has the material that frames are copied with.
    Ref<MaterialHolder> copier;

    // What was last asked for is there once `captured` is true.
    RenderTextureHandle captureTexture{"captured frame"};
    bool captured = false;

    void SetMode(bool toTexture) override;
    void ApplyTarget(const Ref<RawImage>& newTarget, bool toTexture);
    /// Keeps the next frame that is drawn.
    void RequestCapture();
    const RenderTextureHandle& ScreenTexture() const { return screenTexture; }
    /// Gives the copier a plain material, unless it has one.
    void EnsureCopyMaterial();

    void Awake() override;
    void Start() override { EnsureCopyMaterial(); }
    static void Describe(Description& d);

private:
    void BeforeDraw();
    void AfterDraw();

    Ref<Camera> camera;
    RenderTextureHandle screenTexture{"screen"};
    Owned<Material> copyMaterial;
    bool captureRequested = false;
};

/// Keeps its camera's picture in the shape that the game is made for, with bars where the screen is longer.
class LetterboxCamera final : public Component, public IUpdateHandler {
public:
    void UpdateRect();

    void Awake() override;
    void OnEnable() override;
    void OnDestroy() override;
    void OnUpdate(int) override { UpdateRect(); }

private:
    Ref<Camera> camera;
    Vector2 lastSize;
};

/// Lets a canvas grow with the screen, from the size that the game is made for.
class CanvasScalerSetup final : public Component {
public:
    void Awake() override;
};

}  // namespace mirelane
