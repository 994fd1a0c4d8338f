#include "engine/pictures/graphics.h"

#include "engine/pictures/mesh.h"

namespace engine {
namespace {

Ref<RenderTexture> active;

}  // namespace

Ref<RenderTexture> Graphics::Target() { return active; }
void Graphics::SetTarget(Ref<RenderTexture> target) { active = target; }

void Draw(const Mesh&, const Matrix4&, const Ref<Material>&, const Ref<Texture>&,
          const std::optional<Rect>&) {}

}  // namespace engine
