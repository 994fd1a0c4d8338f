#pragma once

#include <array>
#include <vector>

#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// The cord between the ring's middle and one of its nodes, in three bars that follow the two: the body opens
/// along its whole length, the tail grows from the finish, the head from the start.
class RingItemView final : public Component {
public:
    /// The head's view is what is highlighted and dimmed.
    Ref<GameObject> headObject, tailObject, bodyObject;
    /// By how much tail and body are larger than the head.
    int margin = 0;
    // In seconds.
    float fadeDuration = 0.5f;
    float headDelay = 1, tailDelay = 0.5f, bodyDelay = 0;

    /// All that was active below it when it woke up.
    std::vector<Ref<RectTransform>> parts;
    /// Its parts have been laid out, or outlined.
    bool isPrepared = false;
    /// How far each bar has come, from 0 to 1.
    float headProgress = 0, tailProgress = 0, bodyProgress = 0;

    void Setup(int newIndex, const GameObject& start, const GameObject& finish);
    /// The index of the node that the cord leads to.
    int Index() const { return index; }
    UiThemedButton& Button() const { return *At(buttons, 0); }

    /// Answers the body's tween.
    Tween PlayShow(float seconds, float delay);
    /// It switches itself off afterwards.
    void PlayHide(float seconds, float delay);
    void Highlight() { FadeTint(1); }
    void Dim() { FadeTint(0.3f); }

    /// Places the bars; its ring calls it once a frame.
    void Tick();
    /// Lays tail and body where the head is.
    void SyncLayout();
    void Refresh() { SyncLayout(); }

    void Awake() override;
    static void Describe(Description& d);

private:
    void FadeTint(float alpha);
    void StopBars();

    int index = -1;
    Ref<RectTransform> headBar, tailBar, bodyBar;
    std::array<Ref<RectTransform>, 2> ends;  // start, finish
    std::vector<Ref<UiThemedButton>> buttons;
    Ref<ViewComponent> tintView;
    Color baseColour;
    Tween fadeTween, headTween, tailTween, bodyTween;
};

/// Gives a rectangle the place, turn and scale of another, and its size with a margin.
void LayOver(RectTransform& rect, const RectTransform& model, int margin);

}  // namespace mirelane
