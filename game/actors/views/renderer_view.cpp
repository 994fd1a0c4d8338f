#include "game/actors/views/renderer_view.h"

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<RendererView> registeredRendererView;

void RendererView::Awake() {
    RequireComponent<MeshFilter>(*this);
    ShadedView::Awake();
}

void RendererView::OnLateUpdate(int group) {
    ShadedView::OnLateUpdate(group);
    // Without a picture there would be a white square.
    materialView->Set(MaterialValue::Colour, GetTexture() ? GetColour() : Color::Clear());
}

}  // namespace mirelane
