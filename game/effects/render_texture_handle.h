#pragma once

#include "engine/pictures/graphics.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

enum class HandleKind { None, Texture, RenderTexture };

/// Holds one texture that the game made, took over or draws into, and lets it go with itself or when another
/// takes its place.
class RenderTextureHandle {
public:
    std::string name = "picture";

    RenderTextureHandle() = default;
    /// An empty name raises an ArgumentError.
    explicit RenderTextureHandle(std::string name);

    /// Makes a texture to be drawn into, which is transparent at first.
    void Create(int width, int height);
    void Create(Vector2 size) { Create(ToInt(size.x), ToInt(size.y)); }
    void CreateTexture(int width, int height);
    void CreateTexture(Vector2 size) { CreateTexture(ToInt(size.x), ToInt(size.y)); }
    /// Makes a texture to be drawn into, with a copy of the picture. Without a picture there is none.
    void CreateFrom(const Ref<Texture>& source);
    /// Takes over a texture, and destroys it in the end.
    void Wrap(const Ref<Texture>& taken);
    /// Takes over its name and texture, and leaves it with neither.
    void MoveFrom(RenderTextureHandle& other);
    /// The picture of a PNG or JPEG file. What could be drawn into stays so. False, and nothing changed, when
    /// the bytes are no picture.
    bool SetPixels(std::span<const std::uint8_t> file);
    void Release() { texture.Reset(); }
    /// Lets go of the texture without destroying it.
    void Abandon() { texture.Release(); }
    /// Raises a StateError with its name while it still holds a texture.
    void CheckReleased() const;

    HandleKind Kind() const;
    /// It made the texture itself, to be drawn into.
    bool IsOwned() const { return Kind() == HandleKind::RenderTexture; }
    /// Null when there is none.
    Ref<Texture> GetTexture() const { return texture; }
    /// Null also when it can't be drawn into.
    Ref<RenderTexture> GetRenderTexture() const { return GetTexture().As<RenderTexture>(); }

    // These do nothing without the texture that they need. A null target is the screen.
    void Blit(const Ref<Texture>& source, const Ref<Material>& material = {}) const;
    void BlitScaled(const Ref<Texture>& source, Vector2 scale, Vector2 offset) const;
    void BlitTo(const Ref<RenderTexture>& target, const Ref<Material>& material = {}) const;
    void BlitToScaled(const Ref<RenderTexture>& target, Vector2 scale, Vector2 offset) const;
    void Clear(Color color) const;
    void CopyRegion(const Ref<Texture>& source, Region region, int x, int y) const;

private:
    Owned<Texture> texture;
};

/// Pictures of what a handle was drawn into, as files hold them. Empty when it can't be drawn into.
namespace ScreenshotCapture {

Bytes CaptureToPng(const RenderTextureHandle& handle);
/// Quality from 0 to 100.
Bytes CaptureToJpg(const RenderTextureHandle& handle, int quality);
/// Writes a PNG into the player's folder, whatever the name ends in. A name that leads out of it is an error.
void SaveToPngFile(const RenderTextureHandle& handle, std::string_view name);

}  // namespace ScreenshotCapture

}  // namespace mirelane
