/*
 * Keeps the list of renderers that are switched on, sorts it for drawing and turns a renderer's
 * state into a call of `Draw`. A renderer draws with `own` if it has one, else with `shared`, else
 * with the shared material of its plain shader.
 */
#include "engine/pictures/renderer.h"

#include <algorithm>

#include "engine/scene/game_object.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

constexpr std::array<std::string_view, 2> sortingLayerNames{"scene", "front"};

std::vector<Renderer*> renderers;

const Registered<MeshFilter> registeredMeshFilter;
const Registered<MeshRenderer> registeredMeshRenderer;
const Registered<SpriteRenderer> registeredSpriteRenderer;

}  // namespace

SortingLayer FindSortingLayer(std::string_view name) {
    return name == NameOf(SortingLayer::Front) ? SortingLayer::Front : SortingLayer::Scene;
}

std::string_view NameOf(SortingLayer layer) { return sortingLayerNames[static_cast<std::size_t>(layer)]; }

void Renderer::OnEnable() { renderers.push_back(this); }
void Renderer::OnDisable() { std::erase(renderers, this); }

std::vector<Renderer*> Renderer::Sorted() {
    std::vector<Renderer*> sorted = renderers;
    // Stable, so that equal ones keep the order in which they were switched on, which is the order
    // of the list.
    std::ranges::stable_sort(sorted, {}, [](const Renderer* renderer) {
        return std::pair(renderer->sortingLayer, renderer->sortingOrder);
    });
    return sorted;
}

Ref<Material> Renderer::GetMaterial() {
    // From here on, changes to the shared material no longer reach this renderer.
    if (!own) own = MakeOwned<Material>(shared ? *shared : *Material::Shared(PlainShader()));
    return own;
}

void Renderer::SetMaterial(Ref<Material> material) {
    // `own` goes before `shared` in drawing, so the new material would not show if it stayed.
    own.Reset();
    shared = material;
}

void Renderer::TakeMaterial(Owned<Material> material) {
    shared = {};
    own = std::move(material);
}

Ref<Material> Renderer::DrawnMaterial() {
    if (own) return own;
    return shared ? shared : Material::Shared(PlainShader());
}

void MeshRenderer::Render() {
    if (!filter) filter = GetComponent<MeshFilter>();
    if (filter) Draw(filter->mesh, transform->World(), DrawnMaterial());
}

void SpriteRenderer::Render() {
    if (!sprite) return;
    const Vector2 size = sprite->rect.Size() / sprite->pixelsPerUnit;
    mesh.Clear();
    // Puts the pivot at the object's origin: 200 x 100 pixels at 100 per unit with the pivot (0.5,
    // 0) reach from -1 to 1 across and from 0 to 1 upwards.
    mesh.AddQuad({-size.x * sprite->pivot.x, -size.y * sprite->pivot.y, size.x, size.y},
                 sprite->TextureRect(), Color32::From(color));
    const Ref<Material> material = DrawnMaterial();
    const Ref<Texture> given = material->GetTexture(MaterialValue::MainTexture);
    Draw(mesh, transform->World(), material, given ? given : Ref<Texture>(sprite->texture));
}

}  // namespace engine
