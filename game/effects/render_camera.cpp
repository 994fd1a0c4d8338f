/*
 * Steers where cameras draw and fits their picture to the size that SystemManager gives.
 * RenderCamera hooks into its camera's drawing: RequestCapture sets a flag, BeforeDraw then
 * directs that frame into screenTexture, and AfterDraw copies it and restores the screen if
 * needed. LetterboxCamera follows the screen's size with each update, while CanvasScalerSetup sets
 * its scaler once.
 */
#include "game/effects/render_camera.h"

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "game/platform/system_manager.h"
#include "game/resources/shader_registry.h"

namespace mirelane {
namespace {

const Registered<RenderCamera> registeredRenderCamera;
const Registered<LetterboxCamera> registeredLetterboxCamera;
const Registered<CanvasScalerSetup> registeredCanvasScalerSetup;

}  // namespace

void RenderCamera::Describe(Description& d) {
    d.Field("target", &RenderCamera::target);
    d.Field("renderToTexture", &RenderCamera::renderToTexture);
}

void RenderCamera::Awake() {
    camera = RequireComponent<Camera>(*this);
    copier = &gameObject->GetOrAddComponent<MaterialHolder>();
    const Vector2 size = SystemManager::GetWindowSize();
    screenTexture.Create(size);
    screenTexture.Clear(Color::Black());
    captureTexture.Create(size);
    camera->beforeDraw = Bind(this, &RenderCamera::BeforeDraw);
    camera->afterDraw = Bind(this, &RenderCamera::AfterDraw);
    // Off until ApplyTarget gives it an image, which may be right below or much later.
    camera->SetEnabled(false);
    if (target) ApplyTarget(target, renderToTexture);
}

void RenderCamera::EnsureCopyMaterial() {
    if (copier->material) return;
    copyMaterial = MakeOwned<Material>(ShaderRegistry::Get("copy"));
    copier->material = copyMaterial;
}

// Without a target the mode is just remembered, and the camera stays off.
void RenderCamera::SetMode(bool toTexture) {
    renderToTexture = toTexture;
    if (target) ApplyTarget(target, toTexture);
}

// Needs an image that isn't null. Here toTexture sets the camera alone; AfterDraw goes by
// renderToTexture, which SetMode stores first.
void RenderCamera::ApplyTarget(const Ref<RawImage>& newTarget, bool toTexture) {
    target = newTarget;
    if (auto* rect = dynamic_cast<RectTransform*>(target->transform))
        rect->SetSize(SystemManager::GetWindowSize());
    target->texture = screenTexture.GetTexture();
    camera->target = toTexture ? screenTexture.GetRenderTexture() : Ref<RenderTexture>();
    camera->SetEnabled(true);
}

void RenderCamera::RequestCapture() {
    const Vector2 size = SystemManager::GetWindowSize();
    const auto texture = captureTexture.GetTexture();
    if (texture && (texture->Width() != ToInt(size.x) || texture->Height() != ToInt(size.y)))
        captureTexture.Create(size);
    captureRequested = true;
    // Reset so that an earlier frame isn't taken for the one now asked for.
    captured = false;
}

void RenderCamera::BeforeDraw() {
    // Holds in screen mode as well, for the copy in AfterDraw reads from this texture.
    if (captureRequested) camera->target = screenTexture.GetRenderTexture();
}

void RenderCamera::AfterDraw() {
    // Clears the request as it reads it, so one request keeps one frame.
    if (!std::exchange(captureRequested, false)) return;
    captureTexture.Blit(screenTexture.GetTexture(), copier->material);
    captured = true;
    if (renderToTexture) return;
    // The next draw goes to the screen again. This frame went into the texture, hence the blit
    // below.
    camera->target = {};
    screenTexture.BlitTo({}, copier->material);  // so that the frame is seen all the same
}

void LetterboxCamera::Awake() { camera = RequireComponent<Camera>(*this); }

void LetterboxCamera::OnEnable() {
    UpdateRect();
    // The rectangle is set before this, so the first picture needn't wait for an update.
    UpdateDispatcher::AddUpdateHandler(0, this);
}

void LetterboxCamera::OnDestroy() { UpdateDispatcher::RemoveUpdateHandler(0, this); }

void LetterboxCamera::UpdateRect() {
    const Vector2 size = Screen::Size(), design = SystemManager::GetWindowSize();
    if (size == std::exchange(lastSize, size)) return;
    // How much wider the screen is than the design. For a design of 1280 x 720, a screen of 1024 x
    // 768 gives 0.75: full width, 0.75 of the height, and bars of 0.125 above and below. One of
    // 2560 x 1080 gives about 1.33: full height, 0.75 of the width, and the bars at the sides.
    const float shape = (size.x / size.y) / (design.x / design.y);
    if (shape < 1)
        camera->viewport = {0, (1 - shape) * 0.5f, 1, shape};
    else
        camera->viewport = {(1 - 1 / shape) * 0.5f, 0, 1 / shape, 1};
}

void CanvasScalerSetup::Awake() {
    RequireComponent<Canvas>(*this);
    const auto scaler = RequireComponent<CanvasScaler>(*this);
    scaler->mode = CanvasScaler::Mode::WithScreenSize;
    scaler->referenceSize = SystemManager::GetWindowSize();
}

}  // namespace mirelane
