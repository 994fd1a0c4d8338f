#pragma once

#include <vector>

#include "game/animation/looks/view_component.h"
#include "game/screens/days/schedule_table.h"

namespace mirelane {

/// The pin that shows on the hub's picture where somebody is. Times are in seconds.
class SchedulePopup final : public Component {
public:
    /// The picture of who is there.
    Ref<Image> figure;
    /// The badge on the pin; on a birthday it shows one of the pictures, which go by the modes.
    Ref<Image> icon;
    std::vector<Ref<Sprite>> icons;

    /// The place of its card in the row.
    int value = -1;
    /// Set when the pin has pulsed, which it does again only after somebody has cleared this.
    bool pulseLock = false;

    /// Puts the pin in its place, still unseen.
    void Show(int recordIndex, ScheduleMode mode, Vector2 position);
    void Open(float duration, float delay);
    void Close(float duration, float delay);
    void Pulse();

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("figure", &SchedulePopup::figure);
        v.Field("icon", &SchedulePopup::icon);
        v.Field("icons", &SchedulePopup::icons);
    }

private:
    void Bounce(float duration, float delay);

    Ref<ViewComponent> view;
};

}  // namespace mirelane
