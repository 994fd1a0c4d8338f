/*
 * Carries out the script calls that select, set, animate and await cameras, convert points, and
 * lay fades or transitions over the picture. Property calls go to the current target, asked for as
 * -1, and without one they read 0 or do nothing. A call that has to wait returns `Flow::Retry` and
 * runs again from the top, so whatever stands before that return must bear repeating.
 */
#include "game/script/builtins/camera.h"

#include "game/core/system_api.h"
#include "game/effects/camera_property_animator.h"
#include "game/effects/post_effect_api.h"
#include "game/script/builtins/axis.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

/// Null when there is none, or for a number that is no property.
Ref<CameraPropertyTarget> CurrentWith(int property) {
    // Checked before a target is asked for, as callers use the number directly as an index into
    // the state.
    const bool isProperty = property >= 0 && property < cameraPropertyCount;
    return isProperty ? CameraPropertyAnimator::GetTarget(-1) : nullptr;
}

float ConvertPoint(int axis, Vector3 point, Vector3 (Camera::*convert)(Vector3) const) {
    const auto target = CameraPropertyAnimator::GetTarget(-1);
    const auto rig = target ? target->GetRig(0) : nullptr;
    return rig && rig->camera ? ReadAxis(((*rig->camera).*convert)(point), axis) : 0;
}

}  // namespace

void SelectCamera::Execute(int target, int) {
    // A negative number leaves the selection as it is.
    if (target >= 0) CameraPropertyAnimator::SelectTarget(target);
}
void RefreshCamera::Execute(int target) {
    if (target == -2) {
        Execute(0);
        Execute(1);
    } else if (const auto camera = CameraPropertyAnimator::GetTarget(target)) {
        camera->MarkChanged();
    }
}
float GetCameraProperty::Execute(int property) {
    const auto camera = CurrentWith(property);
    return camera ? camera->State()[property] : 0;
}
void SetCameraProperty::Execute(int property, float value) {
    if (const auto camera = CurrentWith(property)) camera->Set(property, value);
}
void AnimateCameraProperty::Execute(int property, float delay, float duration, int, int easing, int mode,
                                    float to, float parameter) {
    // Scripts give the delay before the duration; the animation takes them the other way round.
    if (const auto camera = CurrentWith(property))
        camera->Animate(property, to, {duration, delay, SystemApi::GetPropertyKind(easing), mode, parameter});
}
Flow WaitCameraAnimation::Execute(int property) {
    const auto camera = CameraPropertyAnimator::GetTarget(-1);
    // Numbers below -1 never wait, so a script can't hang on them.
    return property >= -1 && camera && camera->IsAnimating(property) ? Flow::Retry : Flow::Next;
}

float ScreenToWorld::Execute(int axis, float x, float y, float z) {
    return ConvertPoint(axis, {x, y, z}, &Camera::ScreenToWorld);
}
float WorldToScreen::Execute(int axis, float x, float y, float z) {
    return ConvertPoint(axis, {x, y, z}, &Camera::WorldToScreen);
}

Flow FadeScreen::Execute(int layer, float fromRed, float fromGreen, float fromBlue, float fromAlpha,
                         float toRed, float toGreen, float toBlue, float toAlpha, float time) {
    const Color from{fromRed, fromGreen, fromBlue, fromAlpha}, to{toRed, toGreen, toBlue, toAlpha};
    if (layer >= 0) {
        // Layers 0 to 2 start at once and don't wait for the fade; from 3 on nothing happens.
        if (layer < 3) SystemApi::StartOverlayFade(layer, from, to, time);
        return Flow::Next;
    }
    if (UiPageManager::IsBusy()) return Flow::Retry;
    // Compared exactly: alpha 0 to 1 covers and 1 to 0 uncovers, while 0 to 0.5 is neither and is
    // dropped. The colours must also agree apart from alpha, so clear black to full black works,
    // but clear black to full white does nothing.
    const bool covers = fromAlpha == 0 && toAlpha == 1, uncovers = fromAlpha == 1 && toAlpha == 0;
    if (from.WithAlpha(1) != to.WithAlpha(1) || !(covers || uncovers)) return Flow::Next;
    SystemApi::SetCustomFadeColor(covers);
    if (covers)
        UiPageManager::StartFadeOut(from, time);
    else
        UiPageManager::StartFadeIn(from, time);
    return Flow::Next;
}

Flow StartScreenTransition::Execute(int, const std::string& mask, int, float time, int softness) {
    if (SystemApi::IsFastForward()) {
        PostEffectApi::SetPendingReset();  // for one that this call has begun before
        IndexedObjectRegistry::DetachHidden();
        return Flow::Next;
    }
    if (PostEffectApi::HasProceeded()) return Flow::Retry;  // the one before ends first
    // Once it has begun, this changes nothing.
    if (mask.empty())
        PostEffectApi::StartTransitionKind2(time);
    else
        PostEffectApi::SetupFadeMaterial(mask, static_cast<float>(softness), time);
    // Each retry passes the start above again until the transition is ready. If none is active,
    // the script goes on at once.
    if (PostEffectApi::IsTransitionActive() && !PostEffectApi::IsReady()) return Flow::Retry;
    PostEffectApi::SetPendingReset();
    return Flow::Next;
}
Flow StartScreenTransition::DryRun(int, const std::string& mask, int, float, int) {
    // Only loads the mask ahead and begins no transition; without a mask there is nothing to wait
    // for.
    return mask.empty() || PostEffectApi::PreloadMask(mask) ? Flow::Next : Flow::Retry;
}

}  // namespace mirelane
