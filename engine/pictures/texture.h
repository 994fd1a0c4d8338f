#pragma once

#include <memory>
#include <span>

#include "engine/pictures/picture.h"
#include "engine/scene/ref.h"

namespace engine {

/// What the graphics card keeps of a texture.
struct CardPicture;

/// A picture that can be drawn. Row 0 is the bottom one.
class Texture : public Asset {
public:
    /// Fully transparent.
    Texture(int width, int height);
    explicit Texture(Picture picture);
    ~Texture() override;

    int Width() const { return picture.width; }
    int Height() const { return picture.height; }
    Vector2 Size() const { return {static_cast<float>(Width()), static_cast<float>(Height())}; }

    /// Row by row from the bottom. A render texture has none: its pixels are on the graphics card.
    std::span<const Color32> Pixels() const { return picture.pixels; }
    const Picture& GetPicture() const { return picture; }
    /// To be written at once, before the next picture is drawn. Only the rows that were asked for are sent
    /// again.
    std::span<Color32> ChangePixels() { return ChangeRows(0, Height()); }
    std::span<Color32> ChangeRows(int first, int count);
    /// Another picture, of any size, takes the place of this one.
    void Replace(Picture newPicture);

protected:
    enum class WithoutPixels {};
    Texture(int width, int height, WithoutPixels);

private:
    friend class Card;

    Picture picture;
    int changedFrom = 0, changedTo = 0;  // rows
    bool changes = false;                // its pixels were written to since it has this picture
    std::unique_ptr<CardPicture> onCard;
};

/// A picture that cameras and other pictures are drawn into. 8-bit colour and alpha, no depth; begins
/// transparent.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height) : Texture(width, height, WithoutPixels()) {}
};

}  // namespace engine
