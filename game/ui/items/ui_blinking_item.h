#pragma once

#include "game/animation/frame_animator.h"
#include "game/ui/items/menu_link_record.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// What buttons, tabs and toggles share: an image that shows the highest event of each frame, and blinks on
/// a submit.
///
/// Each kind has a switch of its own for its events, since these mean something else to it:
///
/// | | UiThemedButton | UiItemSubclassC, a tab | UiLayoutMenuItem, a toggle |
/// |---|---|---|---|
/// | a pointer enters | lights up | is selected, as by the keys | lights up |
/// | it leaves again | with a sound | silently | with a sound |
/// | it goes down | is selected | is selected | is selected, and changes at once |
/// | it goes up, but another item was selected since | with a sound | with a sound | silently |
/// | a click | only tells its handler | becomes the chosen one | only tells its handler |
/// | a submit | only tells its handler | becomes the chosen one | changes |
///
/// Whether a kind asks for its sound before or after it marks itself makes no difference: which sound is
/// heard is settled at the end of the frame.
class UiBlinkingItem : public UiButtonItem {
public:
    /// A pointer that enters counts even while the item is highlighted.
    bool reselectOnEnter = false;

    /// With true it also becomes the current item of its group.
    void SetHighlighted(bool on);
    void UnhighlightWithEvent(const UiItemEventRecord& event);
    /// Shows the look of an event at once.
    virtual void Show(UiEventKind event) = 0;
    void StopBlink();

    void ApplyPendingState() override;
    void Initialise() override;
    void Release() override { StopBlink(); }
    static void Describe(Description& d);

protected:
    /// An event that no pointer made.
    UiItemEventRecord OwnEvent(UiEventKind kind) const;
    void Raise(UiEventKind event);
    void Notify(const UiItemEventRecord& event) const;
    void OnDeselected(const UiItemEventRecord& event);

    void Blink(const Ref<Sprite>& first, const Ref<Sprite>& then);
    /// For a look that changes during a blink, which would else end on the old one.
    void EndBlinkOn(const Ref<Sprite>& sprite);
    void FadeTo(Color colour, float seconds, bool atOnce);

    Ref<Image> image;

private:
    Ref<FrameAnimator> blinkAnimator;
};

}  // namespace mirelane
