#pragma once

#include "engine/interface/graphic.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside a text: gives it a tint and an outline of its own, though it shares its font with others.
class UiGraphicEffect final : public Component, public IMaterialModifier {
public:
    // After a change, call `MarkDirty`.

    bool faceEnabled = true;
    Color faceColour;
    float faceValueA = 0;  // how soft the letters' edges are
    float faceAmount = 0;  // how bold they are, from 0 to 1
    bool layerEnabled = true;
    Color layerColour = Color::Black();
    float layerAmount = 0;  // how far the outline reaches, from 0 to 1

    void MarkDirty();
    Ref<Material> ModifyMaterial(const Ref<Material>& source) override;

    void OnEnable() override { MarkDirty(); }
    void OnDisable() override { MarkDirty(); }
    static void Describe(auto& v) {
        v.Field("faceEnabled", &UiGraphicEffect::faceEnabled);
        v.Field("faceColour", &UiGraphicEffect::faceColour);
        v.Field("faceValueA", &UiGraphicEffect::faceValueA);
        v.Field("faceAmount", &UiGraphicEffect::faceAmount);
        v.Field("layerEnabled", &UiGraphicEffect::layerEnabled);
        v.Field("layerColour", &UiGraphicEffect::layerColour);
        v.Field("layerAmount", &UiGraphicEffect::layerAmount);
    }

private:
    Owned<Material> copy;
};

}  // namespace mirelane
