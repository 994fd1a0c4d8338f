/*
 * Gives the pointer to one target per frame. Targets enlist themselves while enabled; Step sorts
 * them front to back and lets each test itself until one is hit, after which the rest are barred
 * from the pointer. The static questions about the pointer read the same list.
 */
#include "game/core/story/scene_geometry_helper.h"

#include <algorithm>

#include "engine/input/input.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/effects/camera_rig.h"
#include "game/platform/system_manager.h"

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
    // Runs in every frame that the target is barred, whether or not it was hit before.
    if (!pickAllowed) LetGo();
    const auto rig = GameMain::GetMainCameraRig();
    isHit = rig && pickAllowed && TrackPointer(*rig);
    return isHit;
}

void SceneGeometryHelper::Awake() {
    if (CheckInstance()) Story::picking = this;
}

bool SceneGeometryHelper::HasPointer() {
    return With<SceneGeometryHelper>(false, [](const SceneGeometryHelper& helper) {
        // What asks may be a frame late, when the thing has just been let go.
        return std::ranges::any_of(
            helper.targets, [](const auto& target) { return target && (target->isHit || target->wasHit); });
    });
}

void SceneGeometryHelper::Step(float) {
    // Empty refs must go first, since the sort calls into each target.
    std::erase(targets, nullptr);
    std::ranges::stable_sort(targets, std::greater(),
                             [](const auto& target) { return target->GetSortValue(); });
    // What is done in a window above the scene is not for the stage.
    bool allowed = With<GameStateController>(true, &GameStateController::CanRun);
    // Goes over a copy, as targets that are switched on or off during a test change the list. With
    // sort values 9, 5 and 2, a hit on the 5 comes after the 9 has missed and bars only the 2.
    for (const auto& target : std::vector(targets)) {
        target->pickAllowed = allowed;
        if (target->Step()) allowed = false;
    }
}

bool SceneGeometryHelper::IsMovableAt(Vector2 point) {
    const auto rig = GameMain::GetMainCameraRig();
    return rig && With<SceneGeometryHelper>(false, [&](SceneGeometryHelper& helper) {
               return std::ranges::any_of(helper.targets, [&](const auto& target) {
                   return target && target->CanBeMovedAt(point, *rig);
               });
           });
}

bool SceneGeometryHelper::HasWheel() {
    const auto& mouse = Input::Now().mouse;
    // IsMovableAt wants the camera's pixels, hence the scale.
    return mouse && (*mouse)[MouseButton::Right].held &&
           IsMovableAt(mouse->position * SystemManager::GetScale());
}

}  // namespace mirelane
