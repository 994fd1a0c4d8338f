#pragma once

#include <optional>

#include "engine/interface/event_handlers.h"
#include "engine/scene/transform.h"

namespace engine {

/// Moves a content by dragging it, along the axes that are switched on, and lets it run out afterwards.
class ScrollView : public Component, public IDragHandler {
public:
    Ref<RectTransform> content;
    bool horizontal = true, vertical = true;
    enum class Movement {
        Free = 0,     // wherever the player leaves it
        Clamped = 2,  // no further than the content reaches over this rectangle
    };
    Movement movement = Movement::Free;
    /// Units a second. What is set runs out by itself.
    Vector2 velocity;

    /// By the left button only, and by the pointer that began. Subclasses may leave these out for a while.
    void OnBeforeDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    bool IsDragged() const { return dragger.has_value(); }

    void LateUpdate() override;
    void OnDisable() override;

    static void Describe(auto& v) {
        v.Field("content", &ScrollView::content);
        v.Field("horizontal", &ScrollView::horizontal);
        v.Field("vertical", &ScrollView::vertical);
        v.Field("movement", &ScrollView::movement);
    }

private:
    /// Along the axes that are switched on, and within the limits if there are any.
    void MoveTo(Vector2 position);
    /// How far the content must move so that it fills the view again.
    Vector2 WayBack() const;
    bool IsDragger(const PointerEvent& event) const;

    std::optional<int> dragger;  // the pointer's id
    Vector2 pointerStart, contentStart;
    Vector2 lastPosition;
};

}  // namespace engine
