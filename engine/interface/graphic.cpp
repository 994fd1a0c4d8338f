/*
 * Builds the mesh and the material of a graphic only when they are old, and draws them. Render
 * gets the mesh from FreshMesh, which goes through GetRect to notice a new size, and the material
 * from FreshMaterial.
 */
#include "engine/interface/graphic.h"

#include "engine/interface/canvas.h"
#include "engine/interface/display_list.h"

namespace engine {

Ref<Material> Graphic::GetMaterial() const { return material ? material : DefaultMaterial(); }

void Graphic::SetMaterial(Ref<Material> newMaterial) {
    material = newMaterial;
    materialOld = true;
}

Ref<Canvas> Graphic::GetCanvas() const { return FindAbove<Canvas>(); }

void Graphic::OnEnable() {
    Rectangle();  // or an error that says what is missing
    DisplayList::Join(*this);
    materialOld = true;
}

void Graphic::OnDisable() { DisplayList::Leave(*this); }

const Rect& Graphic::GetRect() {
    if (const std::uint32_t number = transform->PlaceNumber(); number != placeNumber) {
        placeNumber = number;
        const Rect now = Rectangle().GetRect();
        // A new place number alone doesn't make the mesh old; the rectangle must really come out
        // different.
        meshOld |= now != rect;
        rect = now;
    }
    return rect;
}

const Mesh& Graphic::FreshMesh() {
    GetRect();
    if (meshOld || color != builtColor) {
        // Reset before the building, so that a BuildMesh which marks the mesh old again gets its
        // way next time.
        meshOld = false;
        builtColor = color;
        mesh.Clear();
        BuildMesh(mesh);
    }
    return mesh;
}

Ref<Material> Graphic::FreshMaterial() {
    if (std::exchange(materialOld, false)) {
        const auto modifier = GetComponent<IMaterialModifier>();
        modified = modifier ? modifier->ModifyMaterial(GetMaterial()) : nullptr;
    }
    return modified ? modified : GetMaterial();
}

void Graphic::Render(const std::optional<Rect>& clip) {
    const Mesh& shown = FreshMesh();
    if (!shown.indices.empty()) Draw(shown, transform->World(), FreshMaterial(), GetTexture(), clip);
}

}  // namespace engine
