#include "game/actors/views/shaded_view.h"

#include "game/foundation/singleton.h"

namespace mirelane {

void ShadedView::Awake() {
    renderer = RequireComponent<Renderer>(*this);
    DisplayObject::Awake();
    constexpr int lateGroup = 9;
    UpdateDispatcher::AddLateUpdateHandler(lateGroup, this);
}

void ShadedView::ApplyShader(const Ref<Shader>& shader) {
    if (shader && shader != GetMaterial()->shader) renderer->TakeMaterial(MakeOwned<Material>(shader));
}

void ShadedView::OnLateUpdate(int) {
    GetMaterial()->SetVector(MaterialValue::Offset, {offset.x, offset.y, offset.z, 0});
}

}  // namespace mirelane
