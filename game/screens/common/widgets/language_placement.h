#pragma once

#include <cstdint>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Makes room for words that are longer in one language than in another: moves one object, and the left edge
/// of a mask. Without either of the two it does nothing.
class LanguagePlacement final : public Component {
public:
    Ref<Transform> target;
    Ref<RectMask> mask;
    /// A number for each `LayoutIndex`. Where one is missing, nothing moves.
    std::vector<float> xPositions, leftPaddings;

    /// Japanese, English, simplified and traditional Chinese; any other language goes as English.
    static int LayoutIndex(std::int32_t language);
    void Apply(std::int32_t language);

    void Start() override;
    static void Describe(auto& v) {
        v.Field("target", &LanguagePlacement::target);
        v.Field("mask", &LanguagePlacement::mask);
        v.Field("xPositions", &LanguagePlacement::xPositions);
        v.Field("leftPaddings", &LanguagePlacement::leftPaddings);
    }
};

}  // namespace mirelane
