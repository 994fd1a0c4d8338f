#include "game/message/notice/notice_request.h"

#include "engine/base/log.h"
#include "game/platform/save_thumbnail_service.h"
#include "game/ui/window_registry.h"

namespace mirelane {

static const Registered<NoticeWindowService> registered;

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

}  // namespace mirelane
