/*
 * Places a copy of `framePrefab` behind each target rectangle, with the target's position, turn
 * and scale. The groups gather their targets in Awake and the builder reads them in Start, so the
 * frames made there are not taken for targets themselves.
 */
#include "game/screens/places/backing_frame_builder.h"

#include "engine/prefab/prefab.h"
#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<FrameTargetGroup> registeredFrameTargetGroup;
static const Registered<BackingFrameBuilder> registeredBackingFrameBuilder;

void FrameTargetGroup::Awake() {
    targets = FindAllBelow<RectTransform>();
    // The search can find the group's own rectangle as well, which is to have no frame.
    std::erase_if(targets, [this](const auto& target) { return target->gameObject == gameObject; });
}

void BackingFrameBuilder::Start() {
    for (const auto& group : FindAllBelow<FrameTargetGroup>())
        for (const auto& target : group->targets) PutBehind(*target);
}

void BackingFrameBuilder::PutBehind(const RectTransform& target) const {
    const GameObject& copy = Instantiate(Require(framePrefab, *this, "framePrefab"), target.Parent());
    RectTransform& frame = *RequireComponent<RectTransform>(copy.GetTransform());
    frame.SetAnchoredPosition(target.AnchoredPosition());
    // A target of 100 by 40 with a margin of 8 gets a frame of 108 by 48.
    frame.SetSizeDelta(target.SizeDelta() + Vector2{1, 1} * static_cast<float>(margin));
    frame.SetRotation(target.Rotation());
    frame.SetLocalScale(target.LocalScale());
    frame.SetSiblingIndex(0);
}

}  // namespace mirelane
