#pragma once

#include <memory>
#include <string_view>

#include "engine/pictures/graphics.h"
#include "engine/scene/component.h"
#include "game/foundation/byte_stream.h"

namespace engine {
class Image;
class RawImage;
}  // namespace engine

namespace mirelane {

class RenderTextureHandle;

/// A small copy of what is seen, for a save.
class TextureCapture {
public:
    /// The file that was last made of the picture; empty once another is captured.
    Bytes encoded;

    explicit TextureCapture(Vector2 size);
    ~TextureCapture();

    // These draw a picture into this one; nothing without a picture.
    void CaptureFrom(const Ref<Texture>& source, const Ref<Material>& material = {});
    void CaptureImage(const Image& image);
    /// Draws the picture of the image on the holder's object.
    void CaptureImageOf(const Component& holder);
    void CaptureTextureOf(const RawImage& holder);

    const Bytes& EncodePng();
    const Bytes& EncodeJpg(int quality);
    /// Writes the picture into the player's folder, as a PNG whatever the name ends in.
    void SavePng(std::string_view name) const;

private:
    std::unique_ptr<RenderTextureHandle> renderTexture;
};

}  // namespace mirelane
