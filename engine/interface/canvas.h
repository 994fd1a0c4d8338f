#pragma once

#include "engine/interface/rectangle.h"
#include "engine/pictures/camera.h"

namespace engine {

/// Shows the graphics below it, in the order of the tree, in front of the scene. It covers the screen; its
/// positions count from the middle and are those of the world.
class Canvas final : public Component {
public:
    enum class Mode { Overlay, Camera };
    Mode mode = Mode::Overlay;
    /// The flat camera that draws it in camera mode. Every flat one that draws to the screen shows an
    /// overlay.
    Ref<Camera> camera;
    /// Higher ones lie in front.
    int order = 0;

    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

    static void Describe(auto& v) {
        v.Field("mode", &Canvas::mode);
        v.Field("camera", &Canvas::camera);
        v.Field("order", &Canvas::order);
    }
};

/// States for which size a canvas was made. Ours are made for the screen as it is, so nothing is scaled.
class CanvasScaler final : public Component {
public:
    enum class Mode { ConstantSize, WithScreenSize };
    Mode mode = Mode::ConstantSize;
    Vector2 referenceSize{1920, 1080};

    static void Describe(auto& v) {
        v.Field("mode", &CanvasScaler::mode);
        v.Field("referenceSize", &CanvasScaler::referenceSize);
    }
};

/// Graphics below it show only in its rectangle, and are only hit there.
class RectMask final : public Component {
public:
    /// Makes the rectangle smaller.
    Margins padding;

    /// What it leaves to be seen, in the world. It knows no rotation.
    Rect Area() const;

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& v) { v.Field("padding", &RectMask::padding); }
};

}  // namespace engine
