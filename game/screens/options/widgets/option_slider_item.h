#pragma once

#include "game/screens/options/widgets/option_arrows_item.h"

namespace mirelane {

/// A whole number from 0 to a maximum, shown by a thumb on a track. The thumb lies in the track, so that a
/// pointer over it is over that too.
class OptionSliderItem final : public OptionArrowsItem {
public:
    int maxValue = 10;
    /// The thumb's local x at either end.
    float minX = 0, maxX = 0;
    /// From 0 to 1, whenever the player moves it.
    Event<float> ratioChanged;

    int GetValue() const { return value; }
    // These set the value, and tell nobody.
    void SetValue(int newValue);
    /// What lies between two steps is shown as the lower one.
    void SetRatio(float ratio) { SetValue(ToInt(ratio * static_cast<float>(maxValue))); }
    void Refresh(bool notify);

    bool StepDown(UiButtonItem& part, UiEventKind code) { return PressArrow(part, -1, code); }
    bool StepUp(UiButtonItem& part, UiEventKind code) { return PressArrow(part, 1, code); }
    /// The thumb jumps under the pointer, and follows it.
    void PressTrack(UiButtonItem& part, const UiItemEventRecord& event);
    /// It follows the pointer from where it is.
    void PressThumb(UiButtonItem& part, const UiItemEventRecord& event);
    void DragThumb(float pointerX);
    /// The track has a band of equal width for each value.
    void ValueFromPosition();
    static float UiUnitsPerPixel();

    void HighlightParts() { Highlight(); }
    void UnhighlightParts() { Unhighlight(); }

    bool OnPress(const UiItemEventRecord& event) override;
    void Awake() override;
    static void Describe(Description& d);

private:
    void Move(int direction, bool fresh) override;
    /// Where the thumb belongs as the press begins is given as its local x.
    void FollowPointer(UiButtonItem& part, const UiItemEventRecord& event, float thumbXAtPress);
    Transform& ThumbPlace() const { return *parts[Thumb]->transform; }

    int value = 0;
    float pressPointerX = 0;  // as the press began
    float dragBaseX = 0;      // where the thumb belongs while the pointer is there
};

}  // namespace mirelane
