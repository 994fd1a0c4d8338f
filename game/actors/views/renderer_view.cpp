#include "game/actors/views/renderer_view.h"

#include "engine/scene/transform.h"
#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<RendererView> registeredRendererView;

void RendererView::Awake() {
    RequireComponent<MeshFilter>(*this);
    ShadedView::Awake();
}

void RendererView::BindTexture(const Ref<Texture>& shown, bool fit) {
    if (shown != copy.GetTexture()) copy.Release();
    texture = shown;
    if (fit && texture) transform->SetLocalScale({texture->Size() / pixelsPerUnit, 1});
}

void RendererView::BindRenderTexture(const Ref<Texture>& source, bool fit) {
    copy.CreateFrom(source);
    BindTexture(copy.GetTexture(), fit);
}

void RendererView::OnLateUpdate(int group) {
    ShadedView::OnLateUpdate(group);
    const auto material = GetMaterial();
    material->SetTexture(MaterialValue::MainTexture, texture);
    // Without a picture there would be a white square.
    material->SetColor(MaterialValue::Colour, texture ? GetColour() : Color::Clear());
}

}  // namespace mirelane
