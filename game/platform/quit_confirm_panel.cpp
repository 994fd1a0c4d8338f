#include "game/platform/quit_confirm_panel.h"

#include "game/message/notice/notice_request.h"
#include "game/platform/message_window_view.h"
#include "game/platform/system_manager.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<QuitConfirmPanel> registeredQuitConfirmPanel;

void QuitConfirmPanel::BindCanvas() {
    UiItemGroup::BindCanvas();
    Ask();
}

Task<> QuitConfirmPanel::Ask() {
    // Above a save that takes long, and above the word that it has failed.
    constexpr int sortOrder = MessageWindowView::sortOrder + 2;
    const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, shownText, sortOrder);
    // A game that can't ask at all must not keep the player from leaving.
    if (answer == NoticeRequest::yes || !NoticeWindowService::FindPrefab())
        With<SystemManager>(&SystemManager::SaveAndQuit);
    else
        WindowRegistry::CloseWindow(this);
}

}  // namespace mirelane
