#pragma once

#include "game/foundation/singleton.h"
#include "game/screens/common/axis_slide.h"
#include "game/screens/common/text_by_key.h"
#include "game/screens/days/schedule_evaluator.h"
#include "game/screens/days/schedule_popup.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// A card in the hub's row: offers one scene. It slides in from beyond the right edge.
class ScheduleSlotView final : public Component {
public:
    /// These say who is there, and what the scene is called.
    Ref<Image> figure;
    Ref<TextByKey> title;

    Ref<UiThemedButton> item;
    /// The card's place in the row, what it offers, and the pin that belongs to it.
    int recordIndex = -1;
    ScheduleSlot record{};
    Ref<SchedulePopup> popup;

    void Offer(int index, const ScheduleSlot& offered, SchedulePopup& pin);
    /// Sets the card's x while it is shown, and while it is hidden, as it is from now on.
    void Init(Vector2 shownAndHidden);
    void SlideIn(float duration, float delay) { slide.Start(*transform, shownX, duration, delay); }
    void SlideOut(float duration, float delay) { slide.Start(*transform, hiddenX, duration, delay); }
    bool IsSliding() const { return slide.IsRunning(); }
    void Tick(float deltaTime) { slide.Advance(*transform, deltaTime); }

    void Highlight();
    /// Answers the card's pin, which may pulse again.
    Ref<SchedulePopup> TakePopup();

    void Awake() override { item = RequireComponent<UiThemedButton>(*this); }
    static void Describe(auto& v) {
        v.Field("figure", &ScheduleSlotView::figure);
        v.Field("title", &ScheduleSlotView::title);
    }

private:
    float shownX = 0, hiddenX = 1920;
    AxisSlide slide = AxisSlide::AlongX();
};

}  // namespace mirelane
