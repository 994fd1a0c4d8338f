#pragma once

#include <optional>

#include "game/actors/views/interface_views.h"
#include "game/message/window/i_indexed_item.h"

namespace mirelane {

/// A ring that turns and a glow that pulses: the story goes on by itself. A fade takes over from the other
/// one where that has got to.
class RotatingOrnament final : public Component, public IIndexedItemOwner {
public:
    // Set by the prefab.
    Ref<UiItemAddon> ringAddOn, glowAddOn;
    /// The pace at which it fades, pulses and turns.
    float speed = 1;

    enum class State { Hidden, FadingIn, Shown, FadingOut };
    State GetState() const { return state; }

    void FadeIn(float duration);
    void FadeOut(float duration);
    void Tick(float deltaTime) override;

    void Show(float duration) override { FadeIn(duration); }
    void Hide(float duration) override { FadeOut(duration); }
    void SetRate(float rate) override { speed = rate; }
    Ref<GameObject> GetGameObject() override { return gameObject; }

    void Awake() override;
    void Start() override { SetLevel(0); }
    static void Describe(auto& v) {
        v.Field("ringAddOn", &RotatingOrnament::ringAddOn);
        v.Field("glowAddOn", &RotatingOrnament::glowAddOn);
        v.Field("speed", &RotatingOrnament::speed);
    }

private:
    void StartFade(float from, float to, float duration);
    void SetLevel(float newLevel);

    State state = State::Hidden;
    std::optional<ValueAnimation> fadeAnimation;
    float level = 0;
    float pulsePhase = 0;     // in radians
    float rotationAngle = 0;  // in degrees, from -180 to 180
};

}  // namespace mirelane
