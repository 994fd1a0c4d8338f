/*
 * Keeps a ring buffer of points that age, and turns each age into the numbers a shader gets.
 * `AddPoint` fills the slot at `next`; `Update` derives size, strength and fading from the ages
 * and then calls `Apply` for each target that has a material. A slot is free while its x is -1,
 * which `ResetSlots` sets.
 */
#include "game/animation/looks/screen_effect_params.h"

#include "engine/app/screen.h"
#include "game/platform/system_manager.h"

namespace mirelane {

KeyCurve ScreenEffectParams::DefaultCurve() {
    constexpr float slope = -2.1942994f;
    // The middle key has the same slope on both sides, so the fall from 1 to 0 has no kink there.
    return {.keys = {{.time = 0, .value = 1},
                     {.inTangent = slope, .outTangent = slope, .time = 0.219f, .value = 0.529f},
                     {.time = 1, .value = 0}}};
}

void ScreenEffectParams::AddTarget(Ref<MaterialHolder> target) {
    if (!targets) targets.emplace();
    targets->push_back(target);
}

void ScreenEffectParams::SetValue(int kind, float value) {
    // The order here is the numbering that callers use: 0 is the fade time, 5 the amplitude.
    float* const parameters[] = {&fadeTime, &paramA, &paramB, &paramC, &strength, &amplitude};
    if (kind >= 0 && kind < std::ssize(parameters)) *At(parameters, kind) = value;
}

bool ScreenEffectParams::AddPoint(Vector2 position) {
    // Without slots there is nothing to fill, and the remainder below would divide by zero.
    if (count == 0) return false;
    const Vector2 place = ToEffectPosition(position);
    At(points, next) = {place.x, place.y, 0, 1};
    At(ages, next) = 0;
    next = (next + 1) % count;
    // With a count of 10 and a fresh start, the tenth point goes into slot 9 and gives true.
    return next == 0;
}

Vector2 ScreenEffectParams::ToEffectPosition(Vector2 position) {
    const Vector2 window = SystemManager::GetWindowSize();
    // The middle becomes 0.5; in a window 1280 wide, an x of 320 becomes 0.75.
    return {0.5f + position.x / window.x, 0.5f + position.y / window.y};
}

void ScreenEffectParams::ResetDefaults() {
    ScreenEffectParams fresh;
    fresh.enabled = enabled;
    fresh.hold = hold;
    // The targets must be moved out before the fresh effect replaces this one.
    fresh.targets = std::move(targets);
    *this = std::move(fresh);
}

void ScreenEffectParams::ResetSlots() {
    points.fill({free, free, 0, 0});
    pointValues.fill(0);
    ages.fill(0);
    next = 0;
}

void ScreenEffectParams::Update(float deltaTime) {
    // Ages stand still as well when this returns. A list without entries doesn't stop them, but a
    // missing list does.
    if (!enabled || paramA == 0 || paramB == 0 || !targets) return;
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
        Vector4& point = points[i];
        const bool isLive = point.x != free;
        if (hold) {
            if (isLive) point.z = strength;
            point.w = isLive ? 1.0f : 0.0f;
            continue;
        }
        if (isLive) {
            // With a fade time of 2 and a strength of 0.4, a point 0.5 seconds old has age 0.25
            // and a z of 0.1. A fade time of 0 or less holds the age at 0.
            const float age = fadeTime > 0 ? std::min(ages[i] / fadeTime, 1.0f) : 0;
            pointValues[i] = amplitude * age * 0.5f;
            // The upper bound is kept from falling below 0, since `std::clamp` needs its bounds in
            // order.
            point.z = std::clamp(age * strength, 0.0f, std::max(strength, 0.0f));
            point.w = curve.Evaluate(Clamp01(age));
        } else {
            point.w = 0;
        }
        // Time is added after use, so a new point is first shown at age 0.
        ages[i] += deltaTime;
    }
    for (const auto& target : *targets)
        if (target && target->material) Apply(*target->material);
}

void ScreenEffectParams::Apply(Material& material) const {
    const Vector2 screen = Screen::Size();
    material.SetFloat(MaterialValue::RippleCount, static_cast<float>(count));
    material.SetFloat(MaterialValue::RippleA, paramA);
    material.SetFloat(MaterialValue::RippleB, paramB);
    material.SetFloat(MaterialValue::RippleC, paramC);
    material.SetFloat(MaterialValue::RippleAmplitude, amplitude);
    material.SetFloat(MaterialValue::RippleAspect, screen.x / screen.y);
    material.SetVector(MaterialValue::RippleVector, {vectorParam.x, vectorParam.y, 0, 0});
    material.SetArray(MaterialValue::RipplePoints, points);
    material.SetArray(MaterialValue::RippleValues, pointValues);
}

}  // namespace mirelane
