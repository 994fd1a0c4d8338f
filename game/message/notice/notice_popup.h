/*
 * Passes each call on to one of the numbered modes of the base class, and changes that class's
 * event handling only for the pointer.
 */
#pragma once

#include "game/message/notice/notice_widget.h"

namespace mirelane {

/// The notice, as the menu screens call it. Only the keys move its selection.
class NoticePopup final : public NoticeWidgetController {
public:
    void ShowText(std::string_view markup, float seconds) { ShowMode0(markup, seconds); }
    void ShowTextLocked(std::string_view markup, float seconds) { ShowMode1(markup, seconds); }
    void ShowTwoButtons(std::string_view markup, int choice, float seconds) {
        ShowMode2(markup, choice, seconds);
    }
    void ShowOneButton(std::string_view markup, float seconds) { ShowMode3(markup, seconds); }
    void ShowOtherButton(std::string_view markup, float seconds) { ShowMode4(markup, seconds); }
    // Changes only when a notice has faded out; until then it is still the answer of the one
    // before.
    int GetResult() const { return LastResult(); }

    bool OnItemEvent(const UiItemEventRecord& event) override;
};

class NoticePopupInput final : public ControllerGroup<INoticeView> {};

}  // namespace mirelane
