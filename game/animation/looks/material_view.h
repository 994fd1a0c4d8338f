#pragma once

#include <span>

#include "engine/pictures/material.h"
#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The material that its object is drawn with now, for others to set values on. It outlasts a change of
/// shader, which a material doesn't.
class MaterialView final : public Component {
public:
    Ref<Material> material;

    // Without a material nothing happens.
    void Set(MaterialValue name, float number) const;
    void Set(MaterialValue name, Vector3 vector) const {
        Set(name, Vector4{vector.x, vector.y, vector.z, 0});
    }
    void Set(MaterialValue name, Vector4 vector) const;
    void Set(MaterialValue name, Color colour) const;
    void Set(MaterialValue name, const Ref<Texture>& texture) const;
    void Set(MaterialValue name, std::span<const float> numbers) const;
    void Set(MaterialValue name, std::span<const Vector4> vectors) const;
    void Set(MaterialValue name, std::span<const Color> colours) const;
};
using MaterialHolder = MaterialView;

}  // namespace mirelane
