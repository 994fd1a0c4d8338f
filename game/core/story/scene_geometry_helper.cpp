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

void SceneGeometryHelper::Awake() {
    if (CheckInstance()) Story::picking = this;
}

void SceneGeometryHelper::Step(float) {
    std::erase(targets, nullptr);
    std::ranges::stable_sort(targets, std::greater(),
                             [](const auto& target) { return target->GetSortValue(); });
    const auto rig = GameMain::GetMainCameraRig();
    bool allowed = true;
    for (const auto& target : std::vector(targets)) {
        target->pickAllowed = allowed;
        target->wasHit = std::exchange(target->isHit, false);
        target->isHit = rig && allowed && target->TrackPointer(*rig);
        allowed = allowed && !target->isHit;
    }
}

}  // namespace mirelane
