/*
 * Draws a texture into a render texture of its own, of a fixed size, and makes PNG or JPG bytes or
 * a file from it. The capture methods for images and components all end in CaptureFrom, which also
 * drops the bytes encoded from the earlier picture.
 */
#include "game/platform/saves/texture_capture.h"

#include <memory>

#include "engine/interface/image.h"
#include "game/effects/render_texture_handle.h"

namespace mirelane {

TextureCapture::TextureCapture(Vector2 size)
    : renderTexture(std::make_unique<RenderTextureHandle>("capture")) {
    renderTexture->Create(size);
}

// Defined here, where RenderTextureHandle is a complete type; the header only declares it, and
// unique_ptr needs the full type to delete it.
TextureCapture::~TextureCapture() = default;

void TextureCapture::CaptureFrom(const Ref<Texture>& source, const Ref<Material>& material) {
    // Without a source both the earlier picture and its encoded bytes stay as they are.
    if (!source) return;
    renderTexture->Blit(source, material);
    encoded.clear();
}

void TextureCapture::CaptureImage(const Image& image) {
    if (image.sprite) CaptureFrom(image.sprite->texture);
}

void TextureCapture::CaptureImageOf(const Component& holder) {
    if (const auto image = holder.GetComponent<Image>()) CaptureImage(*image);
}

void TextureCapture::CaptureTextureOf(const RawImage& holder) { CaptureFrom(holder.texture); }

// The reference points at the member encoded, so the next capture or encoding changes what the
// caller sees. Copy the bytes to keep them.
const Bytes& TextureCapture::EncodePng() { return encoded = ScreenshotCapture::CaptureToPng(*renderTexture); }

const Bytes& TextureCapture::EncodeJpg(int quality) {
    return encoded = ScreenshotCapture::CaptureToJpg(*renderTexture, quality);
}

void TextureCapture::SavePng(std::string_view name) const {
    if (!name.empty()) ScreenshotCapture::SaveToPngFile(*renderTexture, name);
}

}  // namespace mirelane
