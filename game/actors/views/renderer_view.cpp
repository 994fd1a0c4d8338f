#include "game/actors/views/renderer_view.h"

#include "engine/scene/transform.h"
#include "game/foundation/singleton.h"

namespace mirelane {
namespace {

const Registered<RendererView> registered;

constexpr int lateGroup = 9;

}  // namespace

void RendererView::Awake() {
    RequireComponent<MeshFilter>(*this);
    renderer = RequireComponent<MeshRenderer>(*this);
    DisplayObject::Awake();
    UpdateDispatcher::AddLateUpdateHandler(lateGroup, this);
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

void RendererView::ApplyShader(const Ref<Shader>& shader) {
    if (shader && shader != GetMaterial()->shader) renderer->TakeMaterial(MakeOwned<Material>(shader));
}

void RendererView::OnLateUpdate(int) {
    const auto material = GetMaterial();
    material->SetTexture(MaterialValue::MainTexture, texture);
    // Without a picture there would be a white square.
    material->SetColor(MaterialValue::Colour, texture ? GetColour() : Color::Clear());
    material->SetVector(MaterialValue::Offset, {offset.x, offset.y, offset.z, 0});
}

}  // namespace mirelane
