#pragma once

#include <vector>

#include "engine/scene/transform.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Every active rectangle below it is to have a frame.
class FrameTargetGroup final : public Component {
public:
    std::vector<Ref<RectTransform>> targets;

    void Awake() override;
};

/// When it starts, puts a frame behind each target of the groups below it.
class BackingFrameBuilder final : public Component {
public:
    Ref<GameObject> framePrefab;
    /// A frame is that much wider and taller than its target.
    int margin = 0;

    void Start() override;
    static void Describe(auto& v) {
        v.Field("framePrefab", &BackingFrameBuilder::framePrefab);
        v.Field("margin", &BackingFrameBuilder::margin);
    }

private:
    void PutBehind(const RectTransform& target) const;
};

}  // namespace mirelane
