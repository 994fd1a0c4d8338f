#pragma once

#include "engine/interface/graphic.h"

namespace engine {

/// Shows the particle system beside it as a part of a canvas, and no longer in the scene: in the order of the
/// tree, by x and y alone, within masks, and in its colour. Pointers go through it.
class ParticleGraphic final : public Graphic {
public:
    ParticleGraphic() { raycastTarget = false; }

    /// The system has the mesh, which is new in every frame.
    void BuildMesh(Mesh&) override {}
    void Render(const std::optional<Rect>& clip) override;

    static void Describe(auto& v) { v.Field("color", &Graphic::color); }
};

}  // namespace engine
