/*
 * Draws the scene once for each camera that is switched on, and converts between the world and
 * pixels. PixelRect and HalfExtent are the ground for both, so what is drawn and what a screen
 * point hits agree. In a frame each camera calls its first hook, sets its target, draws the scene,
 * lays the front picture over it, calls its second hook and puts the earlier target back.
 */
#include "engine/pictures/camera.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/log.h"
#include "engine/pictures/card/card.h"
#include "engine/pictures/graphics.h"
#include "engine/pictures/renderer.h"
#include "engine/scene/game_object.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

std::vector<Camera*> cameras;

const Registered<Camera> registeredCamera;

}  // namespace

void (*Camera::drawCanvases)(const Camera&) = nullptr;

void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }

Rect Camera::PixelRect() const {
    const Vector2 size = target ? target->Size() : Screen::Size();
    return {viewport.x * size.x, viewport.y * size.y, viewport.width * size.x, viewport.height * size.y};
}

// In perspective, 90 degrees upright give a height of 1, and on 1600 by 800 pixels a width of 2.
Vector2 Camera::HalfExtent() const {
    const Vector2 size = PixelRect().Size();
    if (flat) return size / 2;
    const float height = std::tan(fieldOfView / 2 * radiansPerDegree);
    return {height * size.x / size.y, height};
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    const Vector3 seen = transform->Rotation().Inverse() * (world - transform->Position());
    const Rect pixels = PixelRect();
    const Vector2 half = HalfExtent() * (flat ? 1 : seen.z);
    // In the plane of a perspective camera itself there is no place on the screen; the middle
    // stands in and avoids a division by zero.
    if (half.x == 0 || half.y == 0) return {pixels.Centre(), seen.z};
    return {pixels.Centre() + Vector2{seen.x / half.x, seen.y / half.y} * (pixels.Size() / 2), seen.z};
}

// Undoes WorldToScreen. In perspective a z of 0 gives the camera's own position for each pixel.
Vector3 Camera::ScreenToWorld(Vector3 screen) const {
    const Rect pixels = PixelRect();
    const Vector2 part = (screen.XY() - pixels.Centre()) * Vector2{2 / pixels.width, 2 / pixels.height};
    const Vector2 seen = part * HalfExtent() * (flat ? 1 : screen.z);
    return transform->Position() + transform->Rotation() * Vector3(seen, screen.z);
}

Ray Camera::ScreenRay(Vector2 screen) const {
    // Begins on the near plane, so nothing closer is hit; a second point one unit deeper gives the
    // direction.
    const Vector3 origin = ScreenToWorld({screen, nearPlane});
    return {origin, Normalised(ScreenToWorld({screen, nearPlane + 1}) - origin)};
}

void Camera::LookAt(Vector3 point, Vector3 up) {
    const Vector3 direction = point - transform->Position();
    if (!Same(direction, Vector3{})) transform->SetRotation(Quaternion::Towards(direction, up));
}

Matrix4 Camera::Projection() const {
    const Vector2 half = HalfExtent();
    Matrix4 projection;
    projection.At(0, 0) = 1 / half.x;
    projection.At(1, 1) = 1 / half.y;
    if (flat) {
        projection.At(2, 2) = 0;  // nothing is too near or too far
    } else {
        // Takes nearPlane to -1 and farPlane to 1 once divided by the distance, which the 1 in the
        // last row puts into w. The two planes must differ.
        projection.At(2, 2) = (farPlane + nearPlane) / (farPlane - nearPlane);
        projection.At(2, 3) = -2 * farPlane * nearPlane / (farPlane - nearPlane);
        projection.At(3, 2) = 1;
        projection.At(3, 3) = 0;
    }
    return projection * Matrix4::InverseOf(transform->Position(), transform->Rotation(), {1, 1, 1});
}

void Camera::DrawScene() {
    // One renderer that fails doesn't keep the others from being drawn. The & 31 keeps the shift
    // within the mask's 32 bits.
    for (Renderer* renderer : Renderer::Sorted())
        if (renderer->IsRunning() && layerMask >> (renderer->gameObject->layer & 31) & 1)
            Guard(renderer, [&] { renderer->Render(); });
    if (flat && drawCanvases) Guard(this, [&] { drawCanvases(*this); });
}

void Camera::Draw() {
    const auto tell = [this](const std::function<void()>& hook) {
        if (const auto call = hook) Guard(this, call);  // a copy, for it may set another one
    };
    // Has to run before the target is read below, since it may change it.
    tell(beforeDraw);
    const Ref<RenderTexture> before = Graphics::Target();
    Graphics::SetTarget(target);
    if (Card* card = Card::Get())
        card->Through({&card->PictureOf(target), PixelRect(), Projection()}, [&] {
            // A flat camera leaves what earlier ones drew.
            if (!flat) card->Clear(background);
            DrawScene();
        });
    else
        DrawScene();
    // Emptied as it is taken, so it shows in one picture only.
    Graphics::DrawInside(std::exchange(front, {}), target, PixelRect());
    tell(afterDraw);
    Graphics::SetTarget(before);
}

void Camera::DrawAll() {
    std::vector<Ref<Camera>> drawn(cameras.begin(), cameras.end());  // hooks may switch cameras on and off
    // Stable, so that within both groups the order of switching on remains.
    std::ranges::stable_partition(drawn, [](const Ref<Camera>& camera) { return !camera->flat; });
    for (const Ref<Camera>& camera : drawn)
        if (camera && camera->IsRunning()) camera->Draw();
}

}  // namespace engine
