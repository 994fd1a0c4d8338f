#pragma once

#include <functional>
#include <memory>

#include "engine/base/math.h"
#include "engine/motion/ease.h"
#include "engine/scene/ref.h"

namespace engine {

enum class Loop { Restart, ThereAndBack };

/// What a tween or a sequence does; the handles below keep it.
class Motion {
public:
    virtual ~Motion() = default;

    /// Moves on to `time` seconds after its start, the delay included. True when it is over.
    bool GoTo(float time);
    /// As if it had never run; a value it has shown goes back to where it began.
    void Rewind();
    void Complete();
    bool IsEndless() const { return loops < 0; }
    float FullTime() const;

    Ref<Object> target;  // what it moves, for killing; it ends silently when that is gone
    bool hasTarget = false;
    Ref<Object> link;  // whose end is its own
    bool hasLink = false;

    float delay = 0, duration = 0;  // seconds, the duration being that of one cycle
    int loops = 1;                  // -1 for ever
    Loop loop = Loop::Restart;
    Ease ease = Ease::OutQuad;
    float overshoot = 1.70158f;
    std::function<void()> onStart, onUpdate, onComplete;

    float time = 0;
    bool paused = false;
    bool killed = false;
    bool over = false;
    bool keep = false;        // stays when it is over, to be started again
    bool inSequence = false;  // which sends it on

protected:
    /// Once, when the delay is over: reads where things stand.
    virtual void Begin() {}
    /// Shows `part` of cycle number `cycle`.
    virtual void Show(int cycle, float part) = 0;
    virtual void ShowBeginning() { Show(0, 0); }

private:
    bool begun = false;
};

/// A handle to a running tween or sequence. One to a finished tween is harmless.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<Motion> motion) : motion(std::move(motion)) {}

    Tween& SetEase(Ease ease, float overshoot = 1.70158f);
    Tween& SetDelay(float seconds);
    /// -1 runs for ever.
    Tween& SetLoops(int count, Loop loop = Loop::Restart);
    /// Once, when the delay is over.
    Tween& OnStart(std::function<void()> call);
    /// After each value.
    Tween& OnUpdate(std::function<void()> call);
    /// After the last value.
    Tween& OnComplete(std::function<void()> call);
    /// It dies with that object, without a word; it runs on while the object is switched off.
    Tween& LinkTo(Object* object);
    /// Keeps it when it is over, so that it can be restarted.
    Tween& Keep();

    Tween& Pause();
    Tween& Play();
    /// From its beginning, delay included.
    void Restart();
    /// With `complete` it first shows its end value and calls its completion, also when its delay is not over
    /// yet; an endless one just stops.
    void Kill(bool complete = false);

    bool IsActive() const { return motion && !motion->killed; }
    bool IsPlaying() const { return IsActive() && !motion->paused && !motion->over; }
    /// The fraction of its time that has passed, loops included, the delay not.
    float Progress() const;

    const std::shared_ptr<Motion>& GetMotion() const { return motion; }

protected:
    std::shared_ptr<Motion> motion;
};

/// A tween of a value between a start, read when it begins, and an end.
template <class V>
class ValueMotion final : public Motion {
public:
    std::function<V()> get;
    std::function<void(V)> set;
    V from{}, to{};
    bool fromGiven = false;
    bool shortWay = false;  // angles

private:
    void Begin() override {
        if (!fromGiven) from = get();
        if constexpr (std::is_same_v<V, Vector3>)
            if (shortWay) {
                const auto near = [](float turn) { return turn - 360 * std::round(turn / 360); };
                to = from + Vector3{near(to.x - from.x), near(to.y - from.y), near(to.z - from.z)};
            }
    }
    void Show(int, float part) override {
        if (part == 1.0f) return set(to);  // exactly, whatever rounding says
        set(from + (to - from) * Eased(ease, part, overshoot));
    }
};

template <class V>
class ValueTween : public Tween {
public:
    explicit ValueTween(std::shared_ptr<ValueMotion<V>> made) : Tween(made), value(made.get()) {}

    /// Runs from `start`, which is shown at once, also when there is a delay, unless told otherwise.
    ValueTween& From(V start, bool atOnce = true) {
        value->from = start;
        value->fromGiven = true;
        if (atOnce) value->set(start);
        return *this;
    }
    /// Both ends are offsets from the value as it is now.
    ValueTween& FromOffset(V start, bool atOnce = true) {
        const V now = value->get();
        value->to = now + value->to;
        return From(now + start, atOnce);
    }
    /// Jumps to the end value and runs back to where it stood.
    ValueTween& From() {
        const V now = value->get();
        const V start = std::exchange(value->to, now);
        return From(start);
    }

private:
    ValueMotion<V>* value;
};

/// Tweens run once a frame, after updates, in the order in which they were made: of two that write one value,
/// the newer wins.
namespace Tweens {

void Add(std::shared_ptr<Motion> motion);
void Step(float delta);
void Clear();
int Count();
/// Reaches the tweens that were made on this very object.
void KillOn(const Object* target, bool complete = false);

/// Moves any value. `target` may be null: then no KillOn reaches it.
template <class V>
ValueTween<V> To(Object* target, std::function<V()> get, std::function<void(V)> set, V end, float seconds) {
    const auto motion = std::make_shared<ValueMotion<V>>();
    motion->target = target;
    motion->hasTarget = target;
    motion->get = std::move(get);
    motion->set = std::move(set);
    motion->to = end;
    motion->duration = seconds;
    Add(motion);
    return ValueTween<V>(motion);
}
inline ValueTween<float> Float(std::function<float()> get, std::function<void(float)> set, float end,
                               float seconds) {
    return To<float>(nullptr, std::move(get), std::move(set), end, seconds);
}

}  // namespace Tweens

}  // namespace engine
