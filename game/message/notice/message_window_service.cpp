/*
 * Opens one window for four kinds of request and leaves the saving or loading to its view. Each
 * entry packs its arguments into a closure; `OpenWindow` loads the prefab from the bundle, opens
 * the window and has the closure run on the view once the object is built. The caller gets the
 * page back.
 */
#include "game/message/notice/message_window_service.h"

#include "engine/assets/bundle.h"
#include "engine/base/log.h"
#include "game/message/notice/ui_screen_g.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<MessageWindowService> registeredMessageWindowService;
static const Registered<UiScreenG> registeredUiScreenG;

void MessageWindowService::Describe(Description& d) {
    d.Field("bundleName", &MessageWindowService::bundleName);
    d.Field("windowName", &MessageWindowService::windowName);
}

Ref<UiPage> MessageWindowService::ShowWithCallback(int slot, float seconds, Notice wait) {
    return OpenWindow([=](MessageWindowView& view) { view.RequestSave(slot, seconds, wait); });
}

Ref<UiPage> MessageWindowService::ShowLoadWithCallback(int slot, float seconds, Notice wait) {
    return OpenWindow([=](MessageWindowView& view) { view.RequestLoad(slot, seconds, wait); });
}

Ref<UiPage> MessageWindowService::ShowTimed(float seconds, Notice wait) {
    return OpenWindow([=](MessageWindowView& view) { view.RequestSystemSave(seconds, wait); });
}

Ref<UiPage> MessageWindowService::ShowTimedWithSlot(int, float seconds, Notice wait) {
    return OpenWindow([=](MessageWindowView& view) { view.RequestMode3(seconds, wait); });
}

Ref<UiPage> MessageWindowService::OpenWindow(std::function<void(MessageWindowView&)> request) {
    return With<MessageWindowService>(Ref<UiPage>(), [&](MessageWindowService& service) {
        UiPageOptions window;
        if (const auto bundle = Bundle::FindOpen(service.bundleName))
            window.prefab = bundle->Load<GameObject>(service.windowName);
        // Holds its own copy of the request, so it can still be called if the object is built
        // after this function has returned.
        const auto built = [request](GameObject& object) {
            request(*RequireComponent<MessageWindowView>(object.GetTransform()));
        };
        Ref<UiPage> page;
        // Without a prefab nothing is opened, so a bundle that isn't open and a window that is
        // refused both end in the one error below and a null page.
        if (window.prefab) page = WindowRegistry::OpenWindow(window, MessageWindowView::sortOrder, built);
        if (!page) Log::Error(service.ToText() + " can't open the window \"" + service.windowName + "\"");
        return page;
    });
}

}  // namespace mirelane
