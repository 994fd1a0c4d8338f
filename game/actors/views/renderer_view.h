#pragma once

#include "game/actors/views/shaded_view.h"

namespace mirelane {

/// The picture of an actor, on a square of one unit. Its object is stretched to the picture's size.
class RendererView final : public ShadedView {
public:
    void Awake() override;
    void OnLateUpdate(int group) override;
};

}  // namespace mirelane
