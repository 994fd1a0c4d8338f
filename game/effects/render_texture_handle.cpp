/*
 * Makes, takes over and fills a single texture, and turns it into picture files. Much depends on
 * whether that texture can be drawn into: Blit, BlitScaled, Clear and both captures go through
 * GetRenderTexture and do nothing for a plain one. Whatever replaces the texture lets the former
 * one go, so references handed out earlier don't follow to the new one.
 */
#include "game/effects/render_texture_handle.h"

#include <filesystem>

#include "engine/assets/files.h"
#include "engine/base/paths.h"
#include "engine/pictures/decode.h"
#include "engine/pictures/encode.h"

namespace mirelane {

RenderTextureHandle::RenderTextureHandle(std::string wanted) : name(std::move(wanted)) {
    // Asks the member, since the argument has already been moved from.
    if (name.empty()) throw ArgumentError("a picture needs a name");
}

void RenderTextureHandle::Create(int width, int height) {
    texture = Owned<Texture>(new RenderTexture(width, height));
}

void RenderTextureHandle::CreateTexture(int width, int height) {
    texture = MakeOwned<Texture>(width, height);
}

void RenderTextureHandle::CreateFrom(const Ref<Texture>& source) {
    if (!source) return Release();
    const Ref copy = new RenderTexture(source->Width(), source->Height());
    // Copied before the old texture is replaced, so the source may be the one this handle holds.
    Graphics::Blit(source, copy);
    texture = Owned<Texture>(copy.Get());
}

void RenderTextureHandle::Wrap(const Ref<Texture>& taken) {
    // Its own texture is left alone: a second owner for it would destroy what the handle still
    // holds. Null empties the handle.
    if (taken != GetTexture()) texture = Owned<Texture>(taken.Get());
}

void RenderTextureHandle::MoveFrom(RenderTextureHandle& other) {
    name = std::exchange(other.name, {});
    texture = std::exchange(other.texture, {});
}

// Decodes before it touches anything, so a failure leaves the old picture. On success the texture
// is a new object with the file's size, and whoever shows the old one has to fetch it again with
// GetTexture.
bool RenderTextureHandle::SetPixels(std::span<const std::uint8_t> file) {
    auto picture = DecodePicture(file);
    if (!picture) return false;
    auto plain = MakeOwned<Texture>(std::move(*picture));
    // A plain texture can't be drawn into, so here its picture is copied into a new one that can.
    if (GetRenderTexture())
        CreateFrom(plain);
    else
        texture = std::move(plain);
    return true;
}

void RenderTextureHandle::CheckReleased() const {
    if (texture) throw StateError(name + " was not released");
}

HandleKind RenderTextureHandle::Kind() const {
    if (!texture) return HandleKind::None;
    return GetRenderTexture() ? HandleKind::RenderTexture : HandleKind::Texture;
}

void RenderTextureHandle::Blit(const Ref<Texture>& source, const Ref<Material>& material) const {
    if (const auto target = GetRenderTexture()) Graphics::Blit(source, target, material);
}

void RenderTextureHandle::BlitScaled(const Ref<Texture>& source, Vector2 scale, Vector2 offset) const {
    if (const auto target = GetRenderTexture()) Graphics::Blit(source, target, scale, offset);
}

void RenderTextureHandle::BlitTo(const Ref<RenderTexture>& target, const Ref<Material>& material) const {
    Graphics::Blit(texture, target, material);
}

void RenderTextureHandle::BlitToScaled(const Ref<RenderTexture>& target, Vector2 scale,
                                       Vector2 offset) const {
    if (texture) Graphics::Blit(texture, target, scale, offset);
}

void RenderTextureHandle::Clear(Color color) const {
    if (const auto target = GetRenderTexture()) Graphics::Clear(target, color);
}

void RenderTextureHandle::CopyRegion(const Ref<Texture>& source, Region region, int x, int y) const {
    // Works for a plain texture too, unlike the blits into this handle.
    if (source && texture) Graphics::CopyRegion(source, region, texture, x, y);
}

Bytes ScreenshotCapture::CaptureToPng(const RenderTextureHandle& handle) {
    // Null for a plain texture as well, so that gives no bytes either.
    const auto drawn = handle.GetRenderTexture();
    return drawn ? EncodePng(Graphics::Read(drawn)) : Bytes();
}

Bytes ScreenshotCapture::CaptureToJpg(const RenderTextureHandle& handle, int quality) {
    const auto drawn = handle.GetRenderTexture();
    return drawn ? EncodeJpeg(Graphics::Read(drawn), quality) : Bytes();
}

void ScreenshotCapture::SaveToPngFile(const RenderTextureHandle& handle, std::string_view name) {
    const Bytes png = CaptureToPng(handle);
    // No bytes mean nothing to save, and an existing file stays as it was.
    if (png.empty()) return;
    const std::filesystem::path path = Inside(Files::PlayerFolder(), name);
    // The last extension is replaced, or added if there is none: "shot" and "shot.jpg" both become
    // "shot.png", and so "day.1" becomes "day.png".
    Files::Write(std::filesystem::path(path).replace_extension(".png").string(), png);
}

}  // namespace mirelane
