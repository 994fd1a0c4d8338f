#pragma once

#include <memory>
#include <span>

#include "engine/pictures/picture.h"
#include "engine/scene/ref.h"

namespace engine {

/// What the graphics card keeps of a texture.
struct CardPicture;
class PackedPicture;

/// A picture that can be drawn. Row 0 is the bottom one.
class Texture : public Asset {
public:
    /// Fully transparent.
    Texture(int width, int height);
    explicit Texture(Picture picture);
    /// Its pixels are unpacked when they are needed, and not kept beside those on the graphics card.
    explicit Texture(std::shared_ptr<PackedPicture> file);
    ~Texture() override;

    int Width() const { return picture.width; }
    int Height() const { return picture.height; }
    Vector2 Size() const { return {static_cast<float>(Width()), static_cast<float>(Height())}; }

    /// A render texture has none: its pixels are on the graphics card.
    bool HasPixels() const { return packed || !picture.pixels.empty(); }
    /// Row by row from the bottom. To be read before the next picture is drawn.
    std::span<const Color32> Pixels() const { return GetPicture().pixels; }
    const Picture& GetPicture() const;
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

    /// The card has them now.
    void DropUnpackedPixels();

    mutable Picture picture;
    std::shared_ptr<PackedPicture> packed;  // for as long as it tells what the picture shows
    int changedFrom = 0, changedTo = 0;     // rows
    bool changes = false;                   // its pixels were written to since it has this picture
    std::unique_ptr<CardPicture> onCard;
};

/// A picture that cameras and other pictures are drawn into. 8-bit colour and alpha, no depth; begins
/// transparent.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height) : Texture(width, height, WithoutPixels()) {}
};

}  // namespace engine
