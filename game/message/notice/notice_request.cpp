#include "game/message/notice/notice_request.h"

#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/platform/save_thumbnail_service.h"
#include "game/ui/window_registry.h"

namespace mirelane {

static const Registered<NoticeWindowService> registeredNoticeWindowService;

NoticeRequest::NoticeRequest(NoticeKind kind, int sortOrder, std::string text, float fadeSeconds,
                             int choice) {
    UiPageOptions window;
    With<NoticeWindowService>([&](NoticeWindowService& service) {
        if (const auto bundle = SaveThumbnailService::GetHandle(service.bundleName))
            window.prefab = bundle->GetAsset<GameObject>(service.windowAssetName);
    });
    if (!window.prefab) {
        Log::Warning("a notice can't be shown: " + text);
        state->active = false;
        return;
    }
    const auto show = [=, text = std::move(text)](GameObject& object) {
        object.GetComponent<NoticeWidgetController>()->Show(kind, text, fadeSeconds, choice);
    };
    const auto closed = [state = state](GameObject& object) {
        state->result = object.GetComponent<NoticeWidgetController>()->result;
        state->active = false;
    };
    state->window = WindowRegistry::OpenWindow(window, sortOrder, show, closed);
    state->active = shown = static_cast<bool>(state->window);
}

void NoticeRequest::Close(float fadeSeconds) const {
    if (IsActive() && state->window->content)
        state->window->content->GetComponent<NoticeWidgetController>()->Close(fadeSeconds);
}

void NoticeRequest::Dispose() {
    if (std::exchange(state->active, false)) WindowRegistry::ClosePageWindow(state->window);
}

Task<std::optional<int>> AskPlayer(const Object&, NoticeKind kind, std::string textKey) {
    constexpr int sortOrder = 17;  // also above the window that saves
    constexpr float fadeSeconds = 1.0f / 6;
    const NoticeRequest notice(kind, sortOrder, SystemApi::GetTextByKey(textKey), fadeSeconds, 2);
    co_await Until([&] { return !notice.IsActive(); });
    if (!notice.WasShown()) co_return std::nullopt;
    co_return notice.Result();
}

}  // namespace mirelane
