#pragma once

#include "engine/pictures/material.h"
#include "engine/pictures/mesh.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/component.h"

namespace engine {

/// From the back to the front.
enum class SortingLayer { Scene, Front };
/// `scene` and `front`; an unknown name is the first.
SortingLayer FindSortingLayer(std::string_view name);
std::string_view NameOf(SortingLayer layer);

/// Draws its object for every camera that sees the object's layer. What is drawn first, and so lies behind,
/// follows from sorting layer, then sorting order, then who was switched on earlier.
class Renderer : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Scene;
    int sortingOrder = 0;

    /// Its own copy from the first time it is asked for, so that a tint never reaches others. It has the
    /// plain shader when none was set.
    Ref<Material> GetMaterial();
    /// Shared with others until the material is asked for.
    void SetMaterial(Ref<Material> material);
    void TakeMaterial(Owned<Material> material);

    void OnEnable() override;
    void OnDisable() override;

    /// Hands its mesh to `Draw`.
    virtual void Render() = 0;

    /// All that are switched on, in drawing order.
    static std::vector<Renderer*> Sorted();

    static void Describe(auto& v) {
        v.Field("sortingLayer", &Renderer::sortingLayer);
        v.Field("sortingOrder", &Renderer::sortingOrder);
        v.Field("material", &Renderer::shared);
    }

protected:
    Ref<Material> DrawnMaterial();
    virtual std::string_view PlainShader() const { return "sprite"; }

private:
    Ref<Material> shared;
    Owned<Material> own;
};

class MeshFilter final : public Component {
public:
    Mesh mesh = Mesh::UnitQuad();
};

/// Draws the mesh of the mesh filter beside it, with its material's texture.
class MeshRenderer final : public Renderer {
public:
    void Render() override;

    static void Describe(auto& v) { Renderer::Describe(v); }

private:
    Ref<MeshFilter> filter;
};

/// Draws a sprite about its pivot, in its size in units; out of its material's texture, if that has one.
class SpriteRenderer final : public Renderer {
public:
    Ref<Sprite> sprite;
    Color color;

    void Render() override;

    static void Describe(auto& v) {
        Renderer::Describe(v);
        v.Field("sprite", &SpriteRenderer::sprite);
        v.Field("color", &SpriteRenderer::color);
    }

private:
    Mesh mesh;
};

}  // namespace engine
