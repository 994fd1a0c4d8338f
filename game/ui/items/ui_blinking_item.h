#pragma once

#include "game/animation/frame_animator.h"
#include "game/ui/items/menu_link_record.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// What buttons, tabs and toggles share: an image that shows the highest event of each frame, and blinks on
/// a submit.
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
