#pragma once

#include "engine/interface/graphic.h"
#include "engine/pictures/sprite.h"

namespace engine {

/// A sprite that fills its rectangle; without one, plain colour.
class Image final : public Graphic {
public:
    Ref<Sprite> sprite;

    /// Gives the rectangle the sprite's size in pixels.
    void SetNativeSize();

    void BuildMesh(Mesh& mesh) override;
    Ref<Texture> GetTexture() const override;
    void Render(const std::optional<Rect>& clip) override;

    static void Describe(auto& v) {
        Graphic::Describe(v);
        v.Field("sprite", &Image::sprite);
        v.Method("SetNativeSize", &Image::SetNativeSize);
    }

private:
    Ref<Sprite> builtSprite;
};

/// A whole texture that fills its rectangle.
class RawImage final : public Graphic {
public:
    Ref<Texture> texture;

    void BuildMesh(Mesh& mesh) override;
    Ref<Texture> GetTexture() const override { return texture; }

    static void Describe(auto& v) {
        Graphic::Describe(v);
        v.Field("texture", &RawImage::texture);
    }
};

}  // namespace engine
