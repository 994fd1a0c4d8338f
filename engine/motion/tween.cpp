/*
 * Keeps the list of running motions and moves them on by the time of each frame. Step hands each
 * motion its new time, and GoTo turns that into a cycle and a part, shows them and makes the
 * callbacks. A Tween is a handle that shares its Motion with the list, so settings and kills
 * through it reach the running one. Killing just sets a flag, and the next Step removes the
 * motion.
 */
#include "engine/motion/tween.h"

#include <algorithm>
#include <vector>

#include "engine/base/log.h"

namespace engine {
namespace {

std::vector<std::shared_ptr<Motion>> motions;

const Object* Concerned(const Motion& motion) {
    return motion.target ? motion.target.Get() : motion.link.Get();
}

void Call(const Motion& motion, const std::function<void()>& callback) {
    if (!callback) return;
    const auto held = callback;  // it may be replaced from within
    Guard(Concerned(motion), held);
}

// The flags tell an object that is gone from one that was never given.
bool LostItsObject(const Motion& motion) {
    return (motion.hasTarget && !motion.target) || (motion.hasLink && !motion.link);
}

}  // namespace

// The delay counts once, not for each loop: a delay of 1, a duration of 2 and 3 loops make 7.
float Motion::FullTime() const {
    return loops < 0 ? std::numeric_limits<float>::infinity() : delay + duration * static_cast<float>(loops);
}

// True means that the motion is finished or dead. With a delay of 1, a duration of 2 and 3 loops,
// time 4.5 gives 1.75 cycles, so cycle 1 at part 0.75, or 0.25 when it runs there and back.
bool Motion::GoTo(float newTime) {
    time = newTime;
    if (time < delay) return false;
    // Begun on the first step past the delay, so changes made to the object during the delay still
    // count.
    if (!begun) {
        begun = true;
        if (!Guard(Concerned(*this), [&] { Begin(); })) return killed = true;
        Call(*this, onStart);
        if (killed) return true;
    }
    const bool atEnd = time >= FullTime();
    const float cycles = duration > 0 ? (time - delay) / duration : 0;
    int cycle = static_cast<int>(cycles);
    float part = cycles - static_cast<float>(cycle);
    // At time 7 the division gives cycle 3 at part 0. The end belongs to cycle 2 at part 1
    // instead.
    if (atEnd) {
        cycle = loops - 1;
        part = 1;
    }
    if (loop == Loop::ThereAndBack && cycle % 2) part = 1 - part;
    if (!Guard(Concerned(*this), [&] { Show(cycle, part); })) return killed = true;
    if (killed) return true;
    Call(*this, onUpdate);
    if (atEnd && !killed) {
        // Set before the callback, which may rewind the motion. That clears `over` again, GoTo
        // returns false and Step keeps the motion running.
        over = true;
        Call(*this, onComplete);
    }
    return over || killed;
}

// `begun` stays set, so a second run neither calls Begin nor onStart again.
void Motion::Rewind() {
    if (begun) Guard(Concerned(*this), [&] { ShowBeginning(); });
    time = 0;
    over = false;
}

void Motion::Complete() {
    if (!IsEndless() && !over && !LostItsObject(*this)) GoTo(std::max(FullTime(), delay));
}

Tween& Tween::SetEase(Ease ease, float overshoot) {
    motion->ease = ease;
    motion->overshoot = overshoot;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    motion->delay = seconds;
    return *this;
}
Tween& Tween::SetLoops(int count, Loop loop) {
    motion->loops = count == 0 ? 1 : count;
    motion->loop = loop;
    return *this;
}
Tween& Tween::OnStart(std::function<void()> call) {
    motion->onStart = std::move(call);
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> call) {
    motion->onUpdate = std::move(call);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> call) {
    motion->onComplete = std::move(call);
    return *this;
}
Tween& Tween::LinkTo(Object* object) {
    motion->link = object;
    // Linking to null counts as a lost object, and the next step kills the tween.
    motion->hasLink = true;
    return *this;
}
Tween& Tween::Keep() {
    motion->keep = true;
    return *this;
}
Tween& Tween::Pause() {
    if (motion) motion->paused = true;
    return *this;
}
Tween& Tween::Play() {
    if (motion) motion->paused = false;
    return *this;
}

void Tween::Restart() {
    if (!IsActive()) return;
    motion->Rewind();
    motion->paused = false;
}

void Tween::Kill(bool complete) {
    if (!IsActive()) return;
    // The callbacks made by Complete may replace this handle, so the motion is held here until it
    // is marked.
    const auto held = motion;
    if (complete) held->Complete();
    held->killed = true;
}

float Tween::Progress() const {
    if (!motion) return 0;
    if (motion->over) return 1;
    // Covers all loops without the delay. An endless tween divides by infinity and stays at 0.
    const float whole = motion->FullTime() - motion->delay;
    return whole > 0 ? Clamp01((motion->time - motion->delay) / whole) : 0;
}

void Tweens::Add(std::shared_ptr<Motion> motion) { motions.push_back(std::move(motion)); }

void Tweens::Step(float delta) {
    const std::size_t count = motions.size();  // what is made in this pass joins the next
    for (std::size_t i = 0; i < count; ++i) {
        // A copy of the pointer, since a callback that makes a tween can reallocate the list.
        const auto motion = motions[i];
        if (motion->killed || motion->inSequence || motion->paused || motion->over) continue;
        if (LostItsObject(*motion))
            motion->killed = true;
        else if (motion->GoTo(motion->time + delta) && !motion->keep)
            motion->killed = true;
    }
    // Removed after the loop, so that the indexes hold during it. A finished motion that is kept
    // stays in the list and is passed over until it is rewound or killed.
    std::erase_if(motions, [](const auto& motion) { return motion->killed || motion->inSequence; });
}

// Completes nothing and makes no callbacks. Handles held elsewhere keep their motion, but it is no
// longer stepped.
void Tweens::Clear() { motions.clear(); }

int Tweens::Count() { return static_cast<int>(motions.size()); }

// Compares targets, not links, and leaves tweens inside a sequence to that sequence. A null target
// matches nothing.
void Tweens::KillOn(const Object* target, bool complete) {
    for (std::size_t i = 0; i < motions.size(); ++i)
        if (const auto motion = motions[i]; target && motion->target.Get() == target && !motion->inSequence)
            Tween(motion).Kill(complete);
}

}  // namespace engine
