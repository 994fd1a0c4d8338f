#include "game/core/story/scene_geometry_helper.h"

#include <algorithm>

#include "game/core/game_main.h"
#include "game/effects/camera_rig.h"

namespace mirelane {

static const Registered<SceneGeometryHelper> registeredSceneGeometryHelper;

void PickTargetBase::OnEnable() {
    With<SceneGeometryHelper>([&](SceneGeometryHelper& helper) { helper.targets.emplace_back(this); });
}
void PickTargetBase::OnDisable() {
    With<SceneGeometryHelper>([&](SceneGeometryHelper& helper) { std::erase(helper.targets, Ref(this)); });
}

bool PickTargetBase::Step() {
    wasHit = std::exchange(isHit, false);
    const auto rig = GameMain::GetMainCameraRig();
    isHit = rig && pickAllowed && TrackPointer(*rig);
    return isHit;
}

void SceneGeometryHelper::Awake() {
    if (CheckInstance()) Story::picking = this;
}

void SceneGeometryHelper::Step(float) {
    std::erase(targets, nullptr);
    std::ranges::stable_sort(targets, std::greater(),
                             [](const auto& target) { return target->GetSortValue(); });
    bool allowed = true;
    for (const auto& target : std::vector(targets)) {
        target->pickAllowed = allowed;
        if (target->Step()) allowed = false;
    }
}

}  // namespace mirelane
