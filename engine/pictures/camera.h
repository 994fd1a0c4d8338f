#pragma once

#include <functional>

#include "engine/pictures/texture.h"
#include "engine/scene/component.h"

namespace engine {

struct Ray {
    Vector3 origin, direction;
};

/// Draws the scene into a texture or onto the screen. It looks along its +z. The frame's cameras draw in the
/// order in which they were switched on, flat ones last.
class Camera final : public Component {
public:
    float fieldOfView = 60;  // upright, in degrees
    float nearPlane = 0.3f, farPlane = 1000;
    Rect viewport{0, 0, 1, 1};          // parts of the target, from its lower left corner
    Ref<RenderTexture> target;          // none: the screen
    unsigned layerMask = ~(1u << 13);   // a bit for each layer of objects that it draws
    Color background = Color::Black();  // fills the viewport first; a flat camera lays its picture over
    /// For the interface: no perspective, one unit a pixel, its own place in the middle of the picture. The
    /// canvases are drawn by such a camera, after everything else.
    bool flat = false;
    /// Lies over all the rest in the next picture, as large as it fits; whoever wants it there for longer
    /// sets it anew in each frame.
    Ref<Texture> front;

    /// The first may still change the target for this very frame.
    std::function<void()> beforeDraw, afterDraw;

    /// Its part of the target, in pixels.
    Rect PixelRect() const;
    /// Pixels of the target from the lower left corner; z is the distance in front of the camera.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    Ray ScreenRay(Vector2 screen) const;
    /// Turns towards a point in the world; from the very point nothing turns.
    void LookAt(Vector3 point, Vector3 up = {0, 1, 0});

    void OnEnable() override;
    void OnDisable() override;

    /// All cameras that are switched on, in their order.
    static void DrawAll();
    /// Called for each flat camera once the scene's own things are drawn; set by the interface, which then
    /// hands its canvases to `Draw`.
    static void (*drawCanvases)(const Camera& camera);

    static void Describe(auto& v) {
        v.Field("fieldOfView", &Camera::fieldOfView);
        v.Field("nearPlane", &Camera::nearPlane);
        v.Field("farPlane", &Camera::farPlane);
        v.Field("viewport", &Camera::viewport);
        v.Field("target", &Camera::target);
        v.Field("layerMask", &Camera::layerMask);
        v.Field("background", &Camera::background);
        v.Field("flat", &Camera::flat);
    }

private:
    void Draw();
    void DrawScene();
    Matrix4 Projection() const;
    /// Half the height and width of what it sees at distance 1, or anywhere for a flat one.
    Vector2 HalfExtent() const;
};

}  // namespace engine
