#pragma once

#include "engine/interface/pointer_event.h"
#include "game/foundation/update_dispatcher.h"

namespace mirelane {

/// Makes a gesture out of what one pointer does, and hands it on in the next update. Whoever owns the relay
/// tells it what the pointer does, or it listens to its own object.
class UiItemEventRelay : public Component, public IUpdateHandler {
public:
    enum class Kind { Tap, Swipe, Hold };
    virtual Kind GetKind() const = 0;

    bool useEventTrigger = false;  // listens to its own object
    std::function<void(UiItemEventRelay&)> callback;

    // In the units of layouts.
    Vector2 startPosition, currentPosition;
    Vector2 delta;                 // the last step; of swipes and holds, the whole way since the press
    Vector2 axisDelta;             // the step to the release, along the axis on which it was the longer one
    bool recognised = false;       // the gesture was made, and is not handed on yet
    Ref<UiItemEventRelay> result;  // itself, in a frame in which it has handed one on

    float GetAngle() const { return std::atan2(delta.y, delta.x); }
    float GetAngleDegrees() const { return GetAngle() / radiansPerDegree; }

    void OnPress(const PointerEvent& event);
    void OnDragStep(const PointerEvent& event);
    void OnRelease(const PointerEvent& event);
    /// Nothing comes of this press any more.
    void Cancel();

    void Awake() override;
    void Start() override { UpdateDispatcher::AddToUpdateGroupZero(this); }
    void OnDisable() override { down = false; }
    void OnUpdate(int group) override;
    static void Describe(auto& v) { v.Field("useEventTrigger", &UiItemEventRelay::useEventTrigger); }

protected:
    bool IsDown() const { return down; }
    Vector2 WholeWay() const { return currentPosition - startPosition; }

    virtual void AfterDrag() {}
    /// Whether that was the gesture.
    virtual bool AfterRelease(float secondsDown) = 0;
    /// Whether there is something to hand on in this frame.
    virtual bool Fires() const { return recognised; }

private:
    void MoveTo(Vector2 screenPosition);
    void FollowOtherFingers();

    bool down = false;
    int pointerId = 0;  // of the one that pressed
    Vector2 othersWay;  // of all other fingers since then, in pixels
    float pressTime = 0;
};

/// A swipe.
class UiItemEventRelayA final : public UiItemEventRelay {
public:
    Kind GetKind() const override { return Kind::Swipe; }

    float minDistance = 20;
    float maxTime = 0.3f;

    static void Describe(auto& v) {
        UiItemEventRelay::Describe(v);
        v.Field("minDistance", &UiItemEventRelayA::minDistance);
        v.Field("maxTime", &UiItemEventRelayA::maxTime);
    }

private:
    bool AfterRelease(float secondsDown) override { return ApplySwipeFilter(secondsDown); }
    bool ApplySwipeFilter(float secondsDown);
};

/// A hold: handed on in every frame from the press to the release.
class UiItemEventRelayB final : public UiItemEventRelay {
public:
    Kind GetKind() const override { return Kind::Hold; }

private:
    void AfterDrag() override { delta = WholeWay(); }
    bool AfterRelease(float secondsDown) override;
    bool Fires() const override { return IsDown(); }
};

/// A tap.
class UiItemEventRelayC final : public UiItemEventRelay {
public:
    Kind GetKind() const override { return Kind::Tap; }

    float threshold = 10;  // how far the pointer may slip in its last step

    static void Describe(auto& v) {
        UiItemEventRelay::Describe(v);
        v.Field("threshold", &UiItemEventRelayC::threshold);
    }

private:
    bool AfterRelease(float) override { return ApplyStepFilter(); }
    bool ApplyStepFilter() const;
};

}  // namespace mirelane
