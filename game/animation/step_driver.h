#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "engine/scene/component.h"
#include "engine/tasks/waits.h"
#include "game/animation/easing.h"
#include "game/foundation/game_time.h"

namespace mirelane {

/// One stretch of a driver's way. As it comes it is straight.
template <class Value>
struct TweenStep {
    using Apply = std::function<Value(Value)>;

    Value target{};
    float level = 1;  // multiplies the alpha of a target that is a colour
    float duration = 1;
    EaseType easeType = EaseType::Linear;
    EaseMode easeMode = EaseMode::InOut;
    float easeParam = 0;
    /// Is given each new value, and answers the one to go on from. A step without it is skipped.
    Apply apply{};

    static TweenStep WithEase(EaseType type, EaseMode mode, float param, Value target, float duration,
                              Apply apply) {
        return {target, 1, duration, type, mode, param, std::move(apply)};
    }
    // A single number is a vector's x.
    static TweenStep WithEaseComponent(EaseType type, EaseMode mode, float param, float x, float duration,
                                       Apply apply) {
        return WithEase(type, mode, param, Vector3{x, 0, 0}, duration, std::move(apply));
    }
    static TweenStep FromComponent(float x, float duration, Apply apply) {
        return WithEaseComponent(EaseType::Linear, EaseMode::InOut, 0, x, duration, std::move(apply));
    }
};

/// What a driver's loop count counts; below 0 it plays until it is stopped.
enum class LoopRule {
    /// Further passes through all steps. The driver rests for a frame before the first.
    Passes,
    /// Further steps, afresh in each pass: a count that outlasts the steps repeats them for ever. The driver
    /// sets its first value at once.
    Tracks
};

/// Plays steps on one value, each from where the one before left it. It lives on an object of its own, which
/// it destroys when it is done, stopped or switched off.
template <class Value, LoopRule rule>
class StepDriver final : public Component {
public:
    using Step = TweenStep<Value>;

    Value current{};
    float delay = 0;      // seconds before the first pass
    float trackTime = 0;  // within the present step
    /// Seconds that the next frame takes, in place of its own; below 0 for none.
    float nextDeltaTime = -1;

    static Ref<StepDriver> Create(Value start, const std::vector<Step>& steps, int loops, float delay) {
        StepDriver& driver = New("step driver", start, delay);
        return &driver.SetSteps(steps).Play(loops);
    }
    /// Makes a driver that has no steps yet.
    static StepDriver& New(std::string name, Value start, float delay) {
        auto& driver = GameObject::New(std::move(name)).AddComponent<StepDriver>();
        driver.current = start;
        driver.delay = delay;
        return driver;
    }

    // All of these append. The target of a relative step is an offset from where it begins.
    StepDriver& AddStep(Step step, bool absolute = true) {
        if (!step.apply) return *this;
        if constexpr (std::same_as<Value, Color>) step.target.a *= step.level;
        const auto type = static_cast<std::int32_t>(step.easeType);
        tracks.push_back({step, EaseValue::Create(0, 1, type, step.easeMode, step.easeParam), absolute});
        return *this;
    }
    StepDriver& SetSteps(const std::vector<Step>& steps, bool absolute = true) {
        for (const Step& step : steps) AddStep(step, absolute);
        return *this;
    }
    StepDriver& SetStepsRelative(const std::vector<Step>& steps) { return SetSteps(steps, false); }

    /// Without steps nothing happens.
    StepDriver& Play(int loops) {
        if (tracks.empty()) return *this;
        playing = wasPlayed = true;
        trackTime = 0;
        RunLoop(loops);
        return *this;
    }
    /// The value stays where it is; the object goes in the next frame, or when the delay is over.
    void Stop() {
        if (wasPlayed) playing = false;
    }

    static bool IsAlive(const Ref<StepDriver>& driver) { return driver && IsRegistered(driver); }
    static bool IsRegistered(const Ref<StepDriver>& driver) { return std::ranges::count(live, driver) > 0; }
    static std::vector<Ref<StepDriver>> GetAll() { return live; }
    static void Register(const Ref<StepDriver>& driver) { live.push_back(driver); }
    static void Unregister(const Ref<StepDriver>& driver) { std::erase(live, driver); }

    void Awake() override { Register(this); }
    /// Its run ends here, and a driver that stayed would count as playing for ever.
    void OnDisable() override { Destroy(gameObject); }
    void OnDestroy() override { Unregister(this); }

private:
    struct Track {
        Step step;
        EaseValue ease;
        bool absolute;
    };

    /// False when there was no loop left to take.
    static bool TakeLoop(int& loops) {
        if (loops == 0) return false;
        if (loops > 0) --loops;
        return true;
    }

    Coroutine RunLoop(int loops) {
        if (delay > 0)
            co_await Seconds(delay);
        else if (rule == LoopRule::Passes)
            co_await NextFrame();
        while (playing) {
            co_await RunPass(loops);
            if (rule == LoopRule::Passes && !TakeLoop(loops)) break;
        }
        Destroy(gameObject);
    }

    Coroutine RunPass(int loops) {
        float elapsed = 0;  // what one step leaves over goes to the next
        for (std::size_t i = 0; i < tracks.size() && playing; ++i) {
            const Track track = tracks[i];  // `apply` may add steps
            const float duration = track.step.duration;
            const Value start = current;
            const Value offset = track.absolute ? track.step.target - start : track.step.target;
            for (bool running = true; running && playing;) {
                const float deltaTime =
                    nextDeltaTime > 0 ? std::exchange(nextDeltaTime, -1.0f) : GameTime::DeltaTime();
                elapsed += deltaTime;
                trackTime += deltaTime;
                running = elapsed < duration;
                const float part = duration == 0 ? 1 : track.ease.Evaluate(running ? elapsed / duration : 1);
                if (!running) {
                    elapsed -= duration;
                    trackTime -= duration;
                }
                // Start and offset may add up to a hair beside the target, and callers compare with it.
                const bool arrived = part == 1 && track.absolute;
                current = track.step.apply(arrived ? track.step.target : start + offset * part);
                co_await NextFrame();
            }
            if (rule == LoopRule::Tracks && !TakeLoop(loops)) playing = false;
        }
    }

    static inline std::vector<Ref<StepDriver>> live;

    std::vector<Track> tracks;
    bool playing = true;
    bool wasPlayed = false;
};

using SpriteColourAnimator = StepDriver<Color, LoopRule::Passes>;
using MaterialFadeAnimator = StepDriver<float, LoopRule::Passes>;
using TransformTweenAnimator = StepDriver<Vector3, LoopRule::Tracks>;

using SpriteColourStep = SpriteColourAnimator::Step;
using MaterialFadeStep = MaterialFadeAnimator::Step;
using TransformTweenStep = TransformTweenAnimator::Step;

}  // namespace mirelane
