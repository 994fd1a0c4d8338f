#include "game/screens/menu/confirm_window.h"

#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/message/notice/notice_request.h"

namespace mirelane {

static const Registered<ConfirmWindow> registered;

void ConfirmWindow::Describe(Description& d) {
    UiWindow::Describe(d);
    d.Field("questionKey", &ConfirmWindow::questionKey);
}

void ConfirmWindow::BindCanvas() {
    UiWindow::BindCanvas();
    Ask();
}

Task<> ConfirmWindow::Ask() {
    constexpr int sortOrder = 15;
    constexpr float fadeSeconds = 1.0f / 6;
    const NoticeRequest notice(NoticeKind::Choose, sortOrder, SystemApi::GetTextByKey(questionKey),
                               fadeSeconds, 2);
    co_await Until([&] { return !notice.IsActive(); });
    answer = notice.Result();
    RequestClose();
}

}  // namespace mirelane
