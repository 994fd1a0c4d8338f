#include "engine/interface/image.h"
#include "engine/prefab/description.h"

namespace engine {
namespace {

const Registered<Image> registeredImage;
const Registered<RawImage> registeredRawImage;

}  // namespace

void Image::SetNativeSize() {
    if (!sprite) return;
    // Both anchors in one place, so that the size delta is the size: many read it as such.
    Rectangle().SetAnchors(Rectangle().AnchorMin(), Rectangle().AnchorMin());
    Rectangle().SetSizeDelta(sprite->rect.Size());
}

void Image::BuildMesh(Mesh& mesh) {
    mesh.AddQuad(GetRect(), sprite ? sprite->TextureRect() : Rect{0, 0, 1, 1}, Color32::From(color));
}

Ref<Texture> Image::GetTexture() const { return sprite ? sprite->texture : nullptr; }

void Image::Render(const std::optional<Rect>& clip) {
    if (color.a <= 0) return;  // it is only there for the pointers
    if (sprite != builtSprite) MarkMeshOld();
    builtSprite = sprite;
    Graphic::Render(clip);
}

void RawImage::BuildMesh(Mesh& mesh) { mesh.AddQuad(GetRect(), {0, 0, 1, 1}, Color32::From(color)); }

}  // namespace engine
