/*
 * Passes values on to whatever material the component holds at the moment of the call. Nothing is
 * remembered here: a value set while there is no material is dropped, and doesn't reach one that
 * comes later.
 */
#include "game/animation/looks/material_view.h"

#include <vector>

namespace mirelane {

static const Registered<MaterialView> registeredMaterialView;

void MaterialView::Set(MaterialValue name, float number) const {
    if (material) material->SetFloat(name, number);
}
void MaterialView::Set(MaterialValue name, Vector4 vector) const {
    if (material) material->SetVector(name, vector);
}
void MaterialView::Set(MaterialValue name, Color colour) const {
    if (material) material->SetColor(name, colour);
}
void MaterialView::Set(MaterialValue name, const Ref<Texture>& texture) const {
    if (material) material->SetTexture(name, texture);
}
void MaterialView::Set(MaterialValue name, std::span<const float> numbers) const {
    if (material) material->SetArray(name, numbers);
}
void MaterialView::Set(MaterialValue name, std::span<const Vector4> vectors) const {
    if (material) material->SetArray(name, vectors);
}
void MaterialView::Set(MaterialValue name, std::span<const Color> colours) const {
    // An empty list is an error only when there is a material to receive it.
    if (material && colours.empty()) throw ArgumentError("a list of colours for a material is empty");
    std::vector<Vector4> vectors;
    for (const Color& c : colours) vectors.push_back({c.r, c.g, c.b, c.a});
    // The colours go on as vectors in the order red, green, blue, alpha, through the overload
    // above, which checks for the material again.
    Set(name, vectors);
}

}  // namespace mirelane
