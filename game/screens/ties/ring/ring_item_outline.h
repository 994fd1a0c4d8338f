#pragma once

#include <unordered_map>

#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Lays an outline behind each part of the ring items below it.
class RingItemOutline final : public Component {
public:
    /// The outline that is cloned for each part.
    Ref<GameObject> outlineTemplate;
    /// By how much it is larger than its part.
    int margin = 0;

    /// Those that it has made before follow their parts. An item that came prepared brings its own, as the
    /// first child of each part.
    void Build();
    void Rebuild() { Build(); }

    static void Describe(Description& d);

private:
    Transform& OutlineOf(RectTransform& part, bool isPrepared);

    std::unordered_map<Ref<RectTransform>, Ref<Transform>> outlines;
};

}  // namespace mirelane
