/*
 * Connects a renderer, its material and the texture shown, which is either a given one or a copy
 * that can be drawn into. The setters only store texture and offset; the late update hands them to
 * the material view.
 */
#include "game/actors/views/shaded_view.h"

#include "engine/scene/transform.h"
#include "game/foundation/singleton.h"

namespace mirelane {

void ShadedView::Awake() {
    renderer = RequireComponent<Renderer>(*this);
    DisplayObject::Awake();
    materialView = &gameObject->GetOrAddComponent<MaterialView>();
    materialView->material = GetMaterial();
    ApplyShaderByName("sprite");
    constexpr int lateGroup = 9;
    UpdateDispatcher::AddLateUpdateHandler(lateGroup, this);
}

void ShadedView::BindTexture(const Ref<Texture>& shown, bool fit) {
    // The copy is given up once something else is shown. BindRenderTexture passes the copy's own
    // texture, so it survives here.
    if (shown != copy.GetTexture()) copy.Release();
    texture = shown;
    // A picture of 200 by 100 pixels scales the object to 20 by 10.
    if (fit && texture) transform->SetLocalScale({texture->Size() / pixelsPerUnit, 1});
}

void ShadedView::BindRenderTexture(const Ref<Texture>& source, bool fit) {
    copy.CreateFrom(source);
    BindTexture(copy.GetTexture(), fit);
}

void ShadedView::CopyTexture(const Ref<Texture>& source, int x, int y) const {
    if (source) CopyRegion(source, {0, 0, source->Width(), source->Height()}, x, y);
}

void ShadedView::ApplyShader(const Ref<Shader>& shader) {
    if (!shader || shader == GetMaterial()->shader) return;
    renderer->TakeMaterial(MakeOwned<Material>(shader));
    // The renderer has another material now, and the view must follow it.
    materialView->material = GetMaterial();
}

void ShadedView::OnLateUpdate(int) {
    materialView->Set(MaterialValue::MainTexture, texture);
    materialView->Set(MaterialValue::Offset, offset);
}

}  // namespace mirelane
