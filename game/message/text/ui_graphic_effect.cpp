/*
 * Gives one text its tint and outline through a private copy of its font's material, so other
 * texts with the same font keep their look.
 */
#include "game/message/text/ui_graphic_effect.h"

#include "engine/text/text_label.h"

namespace mirelane {
namespace {

const Registered<UiGraphicEffect> registeredUiGraphicEffect;

}  // namespace

void UiGraphicEffect::MarkDirty() {
    if (const auto graphic = GetComponent<Graphic>()) graphic->MarkMaterialOld();
}

Ref<Material> UiGraphicEffect::ModifyMaterial(const Ref<Material>& source) {
    const auto label = GetComponent<TextLabel>();
    if (!IsRunning() || !label) return source;

    const Material& fontMaterial = *label->style.font->GetMaterial();
    if (!copy) copy = MakeOwned<Material>(fontMaterial);
    // The font's values are copied afresh each time, before the changes. So switching
    // `faceEnabled` off brings the font's own face back, and the copy keeps nothing from the last
    // call.
    copy->CopyValuesFrom(fontMaterial);
    if (faceEnabled) {
        copy->SetColor(MaterialValue::FaceColour, faceColour);
        copy->SetFloat(MaterialValue::FaceAmount, faceAmount);
        copy->SetFloat(MaterialValue::FaceValue, faceValueA);
    }
    copy->SetKeyword(Keyword::Outline, layerEnabled);
    if (layerEnabled) {
        copy->SetColor(MaterialValue::OutlineColour, layerColour);
        copy->SetFloat(MaterialValue::OutlineAmount, layerAmount);
    }
    return copy;
}

}  // namespace mirelane
