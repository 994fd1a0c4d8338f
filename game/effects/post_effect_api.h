#pragma once

#include "game/actors/indexed_object_registry.h"
#include "game/effects/post_effect_manager.h"

/// The way to the PostEffectManager, where each of these is described; the core knows it as Story::effects.
/// Without a manager nothing happens, and the answers are false and null.
namespace mirelane::PostEffectApi {

using Manager = PostEffectManager;

inline void StartTransitionKind1(float duration) { With<Manager>(&Manager::StartTransitionKind1, duration); }
inline void StartTransitionKind2(float duration) { With<Manager>(&Manager::StartTransitionKind2, duration); }
inline void SetupFadeMaterialIn(const std::string& maskName, float softness, float duration) {
    With<Manager>(&Manager::SetupFadeMaterialIn, maskName, softness, duration);
}
inline void SetupFadeMaterial(const std::string& maskName, float softness, float duration) {
    With<Manager>(&Manager::SetupFadeMaterial, maskName, softness, duration);
}
/// Has the mask loaded ahead of use; false: try again later.
inline bool PreloadMask(const std::string& maskName) {
    return Manager::HasInstance() && IndexedObjectRegistry::PreloadObject(maskName);
}

inline bool IsTransitionActive() { return With<Manager>(false, &Manager::IsTransitionActive); }
inline bool IsReady() { return With<Manager>(false, &Manager::IsReady); }
inline bool HasProceeded() { return With<Manager>(false, &Manager::HasProceeded); }
inline void SetPendingReset() { With<Manager>(&Manager::SetPendingReset); }
inline void SkipTransition() { With<Manager>(&Manager::SkipTransition); }
inline void ClearScreen() { With<Manager>(&Manager::ClearScreen); }

inline Ref<RenderTexture> GetScreenTexture() {
    return With<Manager>(Ref<RenderTexture>(), &Manager::GetScreenTexture);
}

}  // namespace mirelane::PostEffectApi
