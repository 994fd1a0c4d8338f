#include "game/platform/quit_confirm_panel.h"

#include "engine/app/application.h"
#include "engine/tasks/waits.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/platform_save_data.h"
#include "game/platform/save_manager.h"
#include "game/platform/system_data.h"
#include "game/platform/system_manager.h"
#include "game/ui/window_registry.h"

namespace mirelane {
namespace {

const Registered<QuitConfirmPanel> registeredQuitConfirmPanel;

bool IsSaving() { return SystemDataSaver::IsBusy() || SaveApi::IsBusy() || PlatformSaveData::IsBusy(); }

}  // namespace

void QuitConfirmPanel::BindCanvas() {
    UiItemGroup::BindCanvas();
    Ask();
}

Task<> QuitConfirmPanel::Ask() {
    const std::string question = SystemManager::Instance()->quitMessage;
    const auto answer = co_await AskPlayer(*this, NoticeKind::Choose, question);
    if (answer && answer != NoticeRequest::yes) {
        WindowRegistry::CloseWindow(this);
        co_return;
    }
    // What was changed while an earlier save ran is saved after it.
    co_await Until([] { return !IsSaving(); });
    SystemDataSaver::SaveIfChanged();
    co_await Until([] { return !IsSaving(); });
    ProcessFlags::quitAllowed = true;
    application.Quit();
}

}  // namespace mirelane
