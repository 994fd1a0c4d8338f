#pragma once

#include "game/effects/render_texture_handle.h"

namespace mirelane {

/// A small copy of what is seen, for a save.
class TextureCapture {
public:
    RenderTextureHandle renderTexture{"capture"};

    explicit TextureCapture(Vector2 size) { renderTexture.Create(size); }

    /// Draws the picture into this one; nothing without a picture.
    void CaptureFrom(const Ref<Texture>& source, const Ref<Material>& material = {}) const {
        if (source) renderTexture.Blit(source, material);
    }
    Bytes EncodeJpg(int quality) const { return ScreenshotCapture::CaptureToJpg(renderTexture, quality); }
    void SavePng(std::string_view name) const { ScreenshotCapture::SaveToPngFile(renderTexture, name); }
};

}  // namespace mirelane
