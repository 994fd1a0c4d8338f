#include "game/platform/quit_confirm_panel.h"

#include "game/message/notice/notice_request.h"
#include "game/platform/system_manager.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<QuitConfirmPanel> registeredQuitConfirmPanel;

void QuitConfirmPanel::BindCanvas() {
    UiItemGroup::BindCanvas();
    Ask();
}

Task<> QuitConfirmPanel::Ask() {
    const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, shownText);
    // A question that can't be shown must not keep the player from leaving.
    if (answer.value_or(NoticeRequest::yes) == NoticeRequest::yes)
        With<SystemManager>(&SystemManager::SaveAndQuit);
    else
        WindowRegistry::CloseWindow(this);
}

}  // namespace mirelane
