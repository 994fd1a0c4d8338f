#include "game/platform/message_window_view.h"

#include "engine/tasks/waits.h"
#include "game/platform/platform_save_data.h"
#include "game/platform/save_manager.h"
#include "game/platform/save_thumbnail_service.h"
#include "game/platform/system_data.h"
#include "game/ui/window_registry.h"

namespace mirelane {
namespace {

const Registered<MessageWindowView> registeredMessageWindowView;
const Registered<UiScreenG> registeredUiScreenG;
const Registered<MessageWindowService> registeredMessageWindowService;

constexpr float fadeSeconds = 1.0f / 6;
constexpr int windowSortOrder = 16;

Task<bool> SaveSystemData() {
    // A save that is under way may lack the latest changes.
    co_await Until([] { return !SystemDataSaver::IsBusy(); });
    if (!SystemDataSaver::SaveIfChanged()) co_return true;
    co_await Until([] { return !SystemDataSaver::IsBusy(); });
    co_return PlatformSaveData::GetLastResult() == 0;
}

}  // namespace

void MessageWindowView::Describe(Description& d) {
    d.Field("errorTextKeys", &MessageWindowView::errorTextKeys);
}

void MessageWindowView::Awake() {
    ScreenBase::Awake();
    indicator = GetComponent<ISaveFlowStep>();
}

void MessageWindowView::Step(float deltaTime) {
    if (indicator) indicator->Step(deltaTime);
}

Task<> MessageWindowView::Run(Request request) {
    const bool nothingToSave =
        request.operation == Operation::SaveSystemData && !SystemDataSaver::HasChanges();
    if (!nothingToSave) {
        if (indicator) indicator->Show(fadeSeconds);
        co_await Until([this] { return !indicator || indicator->IsShown(); });
        const float start = Clock::Now();
        const bool succeeded = co_await CarryOut(request);
        if (succeeded) {
            co_await Until([&] { return Clock::Now() - start >= request.minimumTime; });
            if (request.notice) {
                request.notice->Close(fadeSeconds);
                co_await Until([&] { return !request.notice->IsActive(); });
            }
        } else if (request.notice) {
            request.notice->Dispose();
        }
        if (indicator) indicator->Hide(fadeSeconds);
        if (!succeeded) {
            const bool loading =
                request.operation == Operation::LoadSlot || request.operation == Operation::LoadSystemData;
            co_await AskPlayer(*this, NoticeKind::Read, errorTextKeys[loading ? 0 : 1]);
        }
        co_await Until([this] { return !indicator || !indicator->IsHiding(); });
    }
    busy = false;  // the window closes
}

Task<bool> MessageWindowView::CarryOut(Request request) {
    switch (request.operation) {
        case Operation::SaveSlot: {
            SaveApi::SaveSlot(request.slot);
            co_await Until([] { return !SaveApi::IsBusy(); });
            const bool saved = SaveApi::GetStatus() == 0;
            SaveApi::StartListing();  // the list has changed, whatever became of the save
            co_await Until([] { return !SaveApi::IsBusy(); });
            if (!saved) co_return false;
            co_return co_await SaveSystemData();
        }
        case Operation::LoadSlot:
            SaveApi::LoadSlot(request.slot);
            co_await Until([] { return !SaveApi::IsBusy(); });
            co_return SaveApi::GetStatus() == 0;
        case Operation::SaveSystemData: co_return co_await SaveSystemData();
        case Operation::LoadSystemData:
            SystemDataSaver::StartLoad();
            co_await Until([] { return !SystemDataSaver::IsBusy(); });
            co_return PlatformSaveData::GetLastResult() == 0;
        case Operation::None: break;
    }
    co_return true;
}

void MessageWindowService::Describe(Description& d) {
    d.Field("bundleName", &MessageWindowService::bundleName);
    d.Field("windowName", &MessageWindowService::windowName);
}

Ref<UiPage> MessageWindowService::Show(MessageWindowView::Request request) {
    return With<MessageWindowService>(Ref<UiPage>(), [&](MessageWindowService& service) {
        UiPageOptions window;
        if (const auto bundle = SaveThumbnailService::GetHandle(service.bundleName))
            window.prefab = bundle->GetAsset<GameObject>(service.windowName);
        if (!window.prefab) return Ref<UiPage>();
        const auto begin = [request](GameObject& object) {
            object.GetComponent<MessageWindowView>()->Begin(request);
        };
        return WindowRegistry::OpenWindow(window, windowSortOrder, begin);
    });
}

}  // namespace mirelane
