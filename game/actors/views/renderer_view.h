#pragma once

#include "game/actors/views/shaded_view.h"
#include "game/effects/render_texture_handle.h"

namespace mirelane {

/// The picture of an actor, on a square of one unit. Its object is stretched to the picture's size, which is
/// a tenth of its pixels.
class RendererView final : public ShadedView {
public:
    static constexpr float pixelsPerUnit = 10;

    /// Shows the texture itself; null for none. With `fit` the object takes its size.
    void BindTexture(const Ref<Texture>& shown, bool fit);
    /// Shows a copy of it, which others may draw into.
    void BindRenderTexture(const Ref<Texture>& source, bool fit);
    Ref<Texture> GetTexture() const { return texture; }
    const RenderTextureHandle& Copy() const { return copy; }

    void Awake() override;
    void OnLateUpdate(int group) override;

private:
    Ref<Texture> texture;
    RenderTextureHandle copy{"actor"};
};

}  // namespace mirelane
