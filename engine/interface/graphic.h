#pragma once

#include "engine/interface/rectangle.h"
#include "engine/pictures/material.h"
#include "engine/pictures/mesh.h"

namespace engine {

class Canvas;

/// What a canvas shows in the rectangle of an object; each object has room for one. Only what changed is
/// built anew. A subclass with an `OnEnable` or `OnDisable` of its own calls the one here too.
class Graphic : public Component {
public:
    Color color;
    /// Whether pointers hit it, also where it can't be seen.
    bool raycastTarget = true;

    /// The default one when it has none of its own, or one that is gone.
    Ref<Material> GetMaterial() const;
    void SetMaterial(Ref<Material> newMaterial);
    /// The nearest one above.
    Ref<Canvas> GetCanvas() const;
    RectTransform& Rectangle() const { return RectangleOf(*this); }
    /// That of `Rectangle`, worked out only after a change.
    const Rect& GetRect();

    /// Shapes and colours in the rectangle's own space, around its pivot; the mesh comes in empty.
    virtual void BuildMesh(Mesh& mesh) = 0;
    virtual Ref<Texture> GetTexture() const { return {}; }
    /// Has the mesh built before the next picture. Needless after a change of colour, place or size.
    void MarkMeshOld() { meshOld = true; }
    /// Has the modifier on its object asked before the next picture.
    void MarkMaterialOld() { materialOld = true; }

    /// Hands everything to the camera that is drawing just now.
    virtual void Render(const std::optional<Rect>& clip);

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& v) {
        v.Field("color", &Graphic::color);
        v.Field("raycastTarget", &Graphic::raycastTarget);
        v.Field("material", &Graphic::material);
    }

protected:
    virtual Ref<Material> DefaultMaterial() const { return Material::Default(); }
    /// The mesh as it is now.
    const Mesh& FreshMesh();
    /// The material as the modifier wants it.
    Ref<Material> FreshMaterial();

private:
    Ref<Material> material;
    Ref<Material> modified;  // what the modifier made of it
    bool materialOld = true;

    Mesh mesh;
    bool meshOld = true;
    Color builtColor;
    Rect rect;
    std::uint32_t placeNumber = 0;  // when the rectangle was worked out
};

/// Beside a graphic: may have it drawn with another material than its own.
class IMaterialModifier {
public:
    virtual ~IMaterialModifier() = default;
    virtual Ref<Material> ModifyMaterial(const Ref<Material>& source) = 0;
};

}  // namespace engine
