#pragma once

#include <optional>

#include "engine/interface/canvas.h"
#include "engine/interface/pointer_event.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Moves and scales one rectangle that lies in the middle of the window. It does nothing by itself.
class PanZoomView final : public Component {
public:
    Ref<RectTransform> content;
    /// The part by which the scale changes for each unit of zoom.
    float zoomRate = 1;
    float minZoom = 1, maxZoom = 10;
    /// Content that is smaller than the window stays in the middle. Otherwise it may move within the window.
    bool clampX = true, clampY = true;

    float GetScale() const { return content->LocalScale().x; }
    void SetScale(float scale) { content->SetLocalScale({scale, scale, scale}); }
    Vector2 GetContentSize() const { return content->SizeDelta(); }
    void SetZoomLimits(float rate, float least, float most);
    void SetClamp(bool on) { clampX = clampY = on; }

    /// What lies under that point of the screen stays there, as far as the content's edges allow.
    void ZoomAt(Vector2 screenPoint, float amount);
    /// Zooms about the pivot, or without one about the mouse.
    void Zoom(float amount, std::optional<Vector2> pivot = {}) {
        ZoomAt(pivot.value_or(GetPointerPosition()), amount);
    }
    void Pan(const PointerEvent& event);
    /// Moves the content, by units of the screen or else of the content.
    void Move(Vector2 by, bool screenUnits);
    /// The nearest place where the content may lie.
    Vector2 ClampPosition(Vector2 position) const;

    bool UsesScreenSizeScaling() const;
    /// None while the content has shrunk to nothing.
    std::optional<Vector2> ScreenToContentPoint(Vector2 screenPoint) const;
    /// Zero without a mouse.
    static Vector2 GetPointerPosition();

    void Awake() override;
    static void Describe(Description& d);

private:
    Ref<CanvasScaler> canvasScaler;
};

}  // namespace mirelane
