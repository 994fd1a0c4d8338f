#pragma once

#include <vector>

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/foundation/date_time_value.h"

namespace mirelane {

/// A light that goes by the player's clock: out by day, and unsteady at night.
class TimeOfDayFlicker final : public Component {
public:
    enum class Mode { Day, Night };

    /// The first is seen by day, and from the start of a night on.
    std::vector<Ref<ViewComponent>> views;
    Ref<ViewComponent> flickerView;
    /// When it starts at night.
    bool fadeInFirstView = false;
    float noiseFrequency = 10, noiseAmplitude = 0.1f;

    DateTimeValue now;
    /// As `CheckTime` last found it.
    Mode mode = Mode::Day;
    /// What the light swings about.
    float level = 1;

    void Init();
    /// Lights it when night has fallen, and lets it die down when day has come.
    void CheckTime();
    void StartFlicker();
    void RestartFlicker();
    void FadeOut(float seconds);
    /// The same, as menu panels call it.
    void Play(float seconds) { FadeOut(seconds); }
    void Stop();
    /// Slowly at night, at once by day.
    void Hide(float seconds) { mode == Mode::Night ? FadeOut(seconds) : Stop(); }
    void ClearSecondView() { At(views, 1)->SetAlphaFactor(0); }

    void Start() override { Init(); }
    void Update() override { CheckTime(); }
    static void Describe(Description& d);

private:
    Mode ReadClock();
    Tween MoveLevel(float from, float to, float seconds);
    void SetFirstViewLevel(float alpha) { At(views, 0)->SetAlphaFactor(alpha); }
    void ApplyFlicker();

    Tween tween;
};
using TweenSequenceItem = TimeOfDayFlicker;

}  // namespace mirelane
