/*
 * Swallows the pointer's entry, so that hovering doesn't select a button as it does in the base
 * class.
 */
#include "game/message/notice/notice_popup.h"

namespace mirelane {

static const Registered<NoticePopup> registeredNoticePopup;
static const Registered<NoticePopupInput> registeredNoticePopupInput;

bool NoticePopup::OnItemEvent(const UiItemEventRecord& event) {
    return event.kind == UiEventKind::PointerEnter || NoticeWidgetController::OnItemEvent(event);
}

}  // namespace mirelane
