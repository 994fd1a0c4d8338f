/*
 * Lays an outline over each part of the item views below it, with a margin, and puts it first
 * among its siblings.
 */
#include "game/screens/ties/ring/ring_item_outline.h"

#include "engine/prefab/prefab.h"
#include "game/screens/ties/ring/ring_item_view.h"

namespace mirelane {

static const Registered<RingItemOutline> registeredRingItemOutline;

void RingItemOutline::Describe(Description& d) {
    d.Field("template", &RingItemOutline::outlineTemplate);
    d.Field("margin", &RingItemOutline::margin);
    d.Method("Rebuild", &RingItemOutline::Rebuild);
}

void RingItemOutline::Build() {
    for (const auto& view : FindAllBelow<RingItemView>()) {
        for (const auto& part : view->parts) {
            RectTransform& outline = RectangleOf(OutlineOf(*part, view->isPrepared));
            outline.SetPivot(part->Pivot());
            LayOver(outline, *part, margin);
            outline.SetSiblingIndex(0);
        }
        view->isPrepared = true;
    }
}

Transform& RingItemOutline::OutlineOf(RectTransform& part, bool isPrepared) {
    // The map has to remember a new outline: Build marks the view as prepared afterwards, and
    // without the entry the next Build would take the part's first child instead.
    Ref<Transform>& outline = outlines[&part];
    if (!outline)
        outline = isPrepared ? &part.Child(0) : &Instantiate(outlineTemplate, part.Parent()).GetTransform();
    return *outline;
}

}  // namespace mirelane
