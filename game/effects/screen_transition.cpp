/*
 * Runs a fade over time and hands its state to the material that draws it. Begin keeps the two
 * ends and the duration, then each Update adds the frame's time and passes the level reached to
 * SetLevel. One kind keeps that level as the alpha of its colour, the other as the progress of a
 * wipe across a mask. Release must come after the last Update, which uses the material without a
 * check.
 */
#include "game/effects/screen_transition.h"

#include <algorithm>

#include "game/resources/shader_registry.h"

namespace mirelane {

TransitionMaterial::TransitionMaterial(std::string_view name) {
    const Ref<Shader> shader = ShaderRegistry::Get(name);
    if (!shader) throw ArgumentError("no transition has a shader \"" + std::string(name) + "\"");
    own = MakeOwned<Material>(shader);
    material = own;
}

TransitionMaterial::TransitionMaterial(const Ref<Material>& material) : material(material) {
    if (!material) throw ArgumentError("a transition without a material");
}

bool TransitionMaterial::Begin(float from, float to, float seconds) {
    StopFade();
    if (seconds <= 0) return false;
    fade = EaseValue::Create(from, to, static_cast<std::int32_t>(EaseType::Linear), EaseMode::InOut, 0);
    elapsed = 0;
    duration = seconds;
    return true;
}

void TransitionMaterial::Update(float deltaTime) {
    if (IsFading()) {
        elapsed += std::max(deltaTime, 0.0f);
        // A duration of 0, which Serialise can bring in, counts as the end instead of dividing by
        // zero. The level is set before the fade stops, so the last frame still counts.
        SetLevel(Evaluate(fade, duration > 0 ? elapsed / duration : 1));
        if (elapsed >= duration) StopFade();
    }
    material->SetColor(MaterialValue::Colour, colour);
    material->SetVector(MaterialValue::Reserved, {});
}

void TransitionMaterial::Release() {
    own.Reset();
    material = {};
    StopFade();
}

void TransitionMaterial::CheckReleased() const {
    if (own) throw StateError(own->ToText() + " was not released");
}

ColourFadeMaterial::ColourFadeMaterial(std::string_view shader)
    : TransitionMaterial(shader.empty() ? "fade" : shader) {}

void ColourFadeMaterial::StartFade(float from, float to, float seconds) {
    colour.a = Begin(from, to, seconds) ? from : to;
}

void ScreenFadeMaterial::SetTexture(const Ref<Texture>& mask) {
    GetMaterial()->SetTexture(MaterialValue::Mask, mask);
    // Kept here because every update sends the size along with the progress.
    maskSize = mask ? mask->Size() : Vector2();
}

void ScreenFadeMaterial::StartFade(float from, float to, float seconds) {
    if (!Begin(from, to, seconds)) SetLevel(to);  // else the first update brings it to where it begins
}

void ScreenFadeMaterial::Update(float deltaTime) {
    // Must come first: it may move the progress, which the vector below then carries in the same
    // frame.
    TransitionMaterial::Update(deltaTime);
    GetMaterial()->SetVector(MaterialValue::MaskWipe, {maskSize.x, maskSize.y, progress, softness});
}

}  // namespace mirelane
