#pragma once

#include "engine/pictures/renderer.h"
#include "game/actors/views/display_object.h"
#include "game/animation/looks/material_view.h"
#include "game/effects/render_texture_handle.h"
#include "game/resources/shader_registry.h"

namespace mirelane {

/// Base of what stands in the scene, and is drawn with a shader of its choice.
class ShadedView : public DisplayObject, public ILateUpdateHandler {
public:
    static constexpr float pixelsPerUnit = 10;

    Vector3 offset;  // moves the picture, not the object
    Ref<Renderer> renderer;
    Ref<MaterialView> materialView;

    /// Shows the texture itself; null for none. With `fit` the object takes its size, a tenth of its pixels.
    void BindTexture(const Ref<Texture>& shown, bool fit);
    /// Shows a copy of it, which others may draw into.
    void BindRenderTexture(const Ref<Texture>& source, bool fit);
    Ref<Texture> GetTexture() const { return texture; }
    const RenderTextureHandle& Copy() const { return copy; }
    // These draw a part of a picture into that copy, with its lower left corner at x and y.
    void CopyRegion(const Ref<Texture>& source, Region region, int x, int y) const {
        copy.CopyRegion(source, region, x, y);
    }
    void CopyTexture(const Ref<Texture>& source, int x, int y) const;

    /// Null changes nothing.
    void ApplyShader(const Ref<Shader>& shader);
    void ApplyShaderByName(std::string_view name) { ApplyShader(ShaderRegistry::Get(name)); }
    Ref<Material> GetMaterial() const { return renderer->GetMaterial(); }

    /// Layers go by name; an unknown one means the hindmost.
    void SetSortingLayer(std::string_view name) { renderer->sortingLayer = FindSortingLayer(name); }

    void Awake() override;
    void OnLateUpdate(int group) override;

private:
    Ref<Texture> texture;
    RenderTextureHandle copy{"actor"};
};

}  // namespace mirelane
