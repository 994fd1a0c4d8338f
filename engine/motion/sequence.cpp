/*
 * Plays tweens and calls along one common time line. Sequence's methods place items in a
 * SequenceMotion, which is stepped like other motions and passes its position on to the items in
 * Advance, GoBack and Reset. A tween taken in is marked `inSequence`, so Tweens::Step leaves it
 * alone and drops it from its own list. `duration` and `lastBegan` grow with each placement, so
 * the order of the building calls decides where Append and Join put things.
 */
#include "engine/motion/sequence.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/log.h"

namespace engine {
namespace {

class SequenceMotion final : public Motion {
public:
    SequenceMotion() { ease = Ease::Linear; }

    void Place(float at, std::shared_ptr<Motion> motion) {
        // Checked before anything changes: an infinite time would leave no end to append to.
        if (motion->IsEndless()) throw ArgumentError("an endless tween has no place in a sequence");
        motion->inSequence = true;
        lastBegan = at;
        // The tween's length is taken now, so delays and loops set on it later do not move the
        // items appended after it.
        duration = std::max(duration, at + motion->FullTime());
        Put({at, std::move(motion), {}});
    }
    void Place(float at, std::function<void()> call) {
        lastBegan = at;
        duration = std::max(duration, at);
        Put({at, nullptr, std::move(call)});
    }
    void Pause(float seconds) {
        // After one second of items, a pause of 0.5 begins at 1, where Join places its tween,
        // while the next Append starts at 1.5.
        lastBegan = duration;
        duration += seconds;
    }

    float lastBegan = 0;

private:
    struct Item {
        float at;
        std::shared_ptr<Motion> motion;
        std::function<void()> call;
        bool done = false;
    };

    void Put(Item item) {
        const auto later =
            std::find_if(items.begin(), items.end(), [&](const Item& i) { return i.at > item.at; });
        items.insert(later, std::move(item));
    }

    // With Restart, a duration of 2 and a step from cycle 0 to cycle 2 at part 0.25, this plays to
    // 2, resets, plays to 2, resets and plays to 0.5. On a way back `part` already arrives
    // mirrored.
    void Show(int newCycle, float part) override {
        // A long frame may pass several cycles; none of their calls is lost.
        for (; cycle < newCycle && !killed; ++cycle) {
            Advance(IsBackwards(cycle) ? 0 : duration);
            if (loop == Loop::Restart) Reset();
        }
        Advance(part * duration);
    }
    void ShowBeginning() override {
        cycle = 0;
        Reset();
    }

    bool IsBackwards(int number) const { return loop == Loop::ThereAndBack && number % 2; }

    void Advance(float to) {
        if (to < position) return GoBack(to);
        position = to;
        // A call may add items to this sequence or kill it. Hence the index instead of an
        // iterator, the size read anew, the copies of motion and call, and the look at `killed`
        // before each item.
        for (std::size_t i = 0; i < items.size() && !killed; ++i) {
            if (items[i].done || items[i].at > to) continue;
            if (const auto motion = items[i].motion) {
                items[i].done = motion->killed || motion->GoTo(to - items[i].at);
            } else {
                // Marked before the call, as an item inserted from within could shift this one to
                // another index.
                items[i].done = true;
                const auto call = items[i].call;
                Guard(link.Get(), call);
            }
        }
    }

    void GoBack(float to) {
        position = to;
        // The last first, so that where two tweens share a value the earlier one writes last.
        for (std::size_t i = items.size(); i-- > 0 && !killed;) {
            Item& item = items[i];
            if (item.motion && !item.motion->killed) {
                item.motion->over = false;
                if (to > item.at)
                    item.motion->GoTo(std::min(to - item.at, item.motion->FullTime()));
                else if (item.done || item.motion->time > 0)
                    item.motion->Rewind();
            }
            // Cleared for calls too, so that they are made again on the next way forward.
            item.done = false;
        }
    }

    // Everything back to the start, the last first, so that each value ends where the first tween found it.
    void Reset() {
        position = 0;
        for (std::size_t i = items.size(); i-- > 0;) {
            if (items[i].motion) items[i].motion->Rewind();
            items[i].done = false;
        }
    }

    std::vector<Item> items;  // by time, then in the order they came
    float position = 0;
    int cycle = 0;
};

// The cast relies on Sequence's constructor, which makes this kind of motion.
SequenceMotion& Of(const std::shared_ptr<Motion>& motion) { return static_cast<SequenceMotion&>(*motion); }

}  // namespace

Sequence::Sequence() : Tween(std::make_shared<SequenceMotion>()) { Tweens::Add(motion); }

Sequence& Sequence::Append(const Tween& tween) { return Insert(motion->duration, tween); }

Sequence& Sequence::Join(const Tween& tween) { return Insert(Of(motion).lastBegan, tween); }

Sequence& Sequence::Insert(float at, const Tween& tween) {
    // A tween that is no longer active is left out without a word, and the times stay as they are.
    if (tween.IsActive()) Of(motion).Place(at, tween.GetMotion());
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
    Of(motion).Pause(seconds);
    return *this;
}

Sequence& Sequence::AppendCallback(std::function<void()> call) {
    return InsertCallback(motion->duration, std::move(call));
}

Sequence& Sequence::InsertCallback(float at, std::function<void()> call) {
    Of(motion).Place(at, std::move(call));
    return *this;
}

}  // namespace engine
