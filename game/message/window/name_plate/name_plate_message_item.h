#pragma once

#include "game/message/window/message_window_item.h"
#include "game/message/window/name_plate/click_wait_indicator.h"
#include "game/message/window/name_plate/name_plate_part.h"

namespace mirelane {

/// A message window with two looks, one for lines without a name and one for lines with one, and a moving
/// figure for its mark. Teo's letters are read on it.
class NamePlateMessageItem final : public MessageWindowItem {
public:
    // Set by the prefab, in place of the other window's plate, content and mark.
    Ref<NamePlatePart> namePlateA, namePlateB;  // without a name, and with one
    Ref<ClickWaitIndicator> indicator;

    Ref<NamePlatePart> currentPlate;

    /// Shows the mark, unless a voice holds it back.
    void ShowIndicator() { SetWaitMarkVisible(true); }
    void HideIndicator() { SetWaitMarkVisible(false); }
    void SetIndicatorVisible(bool visible) { SetWaitMarkVisible(visible); }
    void ApplyTextColour(bool read) { SetReadTextColour(read); }
    void SetOpacity(float value) override;

    void Awake() override;
    static void Describe(Description& d);

private:
    void ShowName(const std::string& name, float fadeDuration) override;
    void ShowWaitMark(bool visible) override;
    bool IsRestoredAside() const override { return true; }
};

}  // namespace mirelane
