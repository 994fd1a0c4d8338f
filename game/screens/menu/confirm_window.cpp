/*
 * Puts its question as soon as the canvas is bound, keeps the answer, with -1 for none, and then
 * asks for its own closing.
 */
#include "game/screens/menu/confirm_window.h"

namespace mirelane {

static const Registered<ConfirmWindow> registeredConfirmWindow;

void ConfirmWindow::Describe(Description& d) {
    UiWindow::Describe(d);
    d.Field("questionKey", &ConfirmWindow::questionKey);
}

void ConfirmWindow::BindCanvas() {
    UiWindow::BindCanvas();
    Ask();
}

Task<> ConfirmWindow::Ask() {
    const auto given = co_await AskPlayer(*this, NoticeKind::Choose, questionKey);
    answer = given.value_or(-1);
    RequestClose();
}

}  // namespace mirelane
