/*
 * Finds the graphic that a pointer hits by walking the display list from its end and returning the
 * first entry that passes all tests. The graphic must be a raycast target on a canvas with a
 * running Raycaster, lie under the point with both its clip area and its rectangle, and be
 * accepted by the filters beside it. Clip areas are compared in canvas coordinates, the rectangle
 * in the graphic's own.
 */
#include "engine/interface/raycaster.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/interface/canvas.h"
#include "engine/interface/display_list.h"
#include "engine/interface/rectangle.h"

namespace engine {
namespace {

const Registered<Raycaster> registeredRaycaster;

// A filter that fails before it answers leaves `accepts` false, which counts as a refusal.
// Components that are not running have no say.
bool FiltersAccept(const GameObject& object, Vector2 screenPoint) {
    return std::ranges::all_of(object.Components(), [&](const auto& component) {
        auto* filter = component->IsRunning() ? dynamic_cast<IHitFilter*>(component.get()) : nullptr;
        bool accepts = !filter;
        if (filter) Guard(component.get(), [&] { accepts = filter->AcceptsHit(screenPoint); });
        return accepts;
    });
}

}  // namespace

PointerHit Raycaster::HitTest(Vector2 screenPoint) {
    const auto shown = DisplayList::Entries();
    const std::vector<Rect> areas = DisplayList::Clips();
    const Vector2 place = ScreenToCanvas(screenPoint);
    const Canvas* canvas = nullptr;
    bool canvasIsHit = false;
    for (std::size_t i = shown.size(); i-- > 0;) {
        const auto& [graphic, itsCanvas, clip] = shown[i];
        if (!graphic->raycastTarget) continue;
        // The answer is kept while the canvas stays the same, so neighbours in the list share one
        // lookup.
        if (itsCanvas != canvas) {
            canvas = itsCanvas;
            const auto raycaster = canvas->GetComponent<Raycaster>();
            canvasIsHit = raycaster && raycaster->IsRunning();
        }
        if (!canvasIsHit) continue;
        // With a negative index no area cuts the graphic.
        if (clip >= 0 && !areas[static_cast<std::size_t>(clip)].Contains(place)) continue;
        const auto local = ScreenToLocal(*graphic->transform, screenPoint);
        if (local && graphic->GetRect().Contains(*local) && FiltersAccept(*graphic->gameObject, screenPoint))
            return {Ref(graphic->gameObject), screenPoint};
    }
    return {nullptr, screenPoint};
}

}  // namespace engine
