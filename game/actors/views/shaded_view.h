#pragma once

#include "engine/pictures/renderer.h"
#include "game/actors/views/display_object.h"

namespace mirelane {

/// Base of what stands in the scene, and is drawn with a shader of its choice.
class ShadedView : public DisplayObject, public ILateUpdateHandler {
public:
    Vector3 offset;  // moves the picture, not the object
    Ref<Renderer> renderer;

    /// Null changes nothing.
    void ApplyShader(const Ref<Shader>& shader);
    void ApplyShaderByName(std::string_view name) { ApplyShader(Shader::Find(name)); }
    Ref<Material> GetMaterial() const { return renderer->GetMaterial(); }

    void Awake() override;
    void OnLateUpdate(int group) override;
};

}  // namespace mirelane
