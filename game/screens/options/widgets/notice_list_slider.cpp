/*
 * Moves its slider on by the frame's time in each update, and requires a themed button when it
 * wakes.
 */
#include "game/screens/options/widgets/notice_list_slider.h"

#include "game/foundation/game_time.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

static const Registered<NoticeListSlider> registeredNoticeListSlider;

void NoticeListSlider::Awake() { RequireComponent<UiThemedButton>(*this); }

void NoticeListSlider::Update() { Tick(GameTime::DeltaTime()); }

}  // namespace mirelane
