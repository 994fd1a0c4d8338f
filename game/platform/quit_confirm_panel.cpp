#include "game/platform/quit_confirm_panel.h"

#include "engine/app/application.h"
#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/platform/platform_save_data.h"
#include "game/platform/save_manager.h"
#include "game/platform/system_data.h"
#include "game/platform/system_manager.h"
#include "game/ui/window_registry.h"

namespace mirelane {
namespace {

const Registered<QuitConfirmPanel> registered;

constexpr int sortOrder = 15;
constexpr float fadeSeconds = 1.0f / 6;
constexpr int yes = 1;  // the second button

bool IsSaving() { return SystemDataSaver::IsBusy() || SaveApi::IsBusy() || PlatformSaveData::IsBusy(); }

}  // namespace

void QuitConfirmPanel::BindCanvas() {
    UiItemGroup::BindCanvas();
    Ask();
}

Task<> QuitConfirmPanel::Ask() {
    const std::string question = SystemApi::GetTextByKey(SystemManager::Instance()->quitMessage);
    const NoticeRequest notice(NoticeKind::Choose, sortOrder, question, fadeSeconds, 2);
    co_await Until([&] { return !notice.IsActive(); });
    if (notice.WasShown() && notice.Result() != yes) {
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
