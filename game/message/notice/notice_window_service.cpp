/*
 * Turns a request for a notice into a window made from a prefab, and fills it once it is built.
 * Show packs the text and its mode into a callback for OpenNoticeWindow, which gets the prefab
 * from FindPrefab and passes both callbacks to the WindowRegistry. Without a prefab the page is
 * null and neither callback is handed on.
 */
#include "game/message/notice/notice_window_service.h"

#include "engine/assets/bundle.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

static const Registered<NoticeWindowService> registeredNoticeWindowService;

void NoticeWindowService::Describe(Description& d) {
    d.Field("bundleName", &NoticeWindowService::bundleName);
    d.Field("windowAssetName", &NoticeWindowService::windowAssetName);
}

void NoticeWindowService::Awake() {
    if (CheckInstance() && windowAssetName.empty()) throw StateError(ToText() + " has no windowAssetName");
}

// The bundle is only looked for among the open ones and isn't opened here, so a bundle that is
// closed answers null just as a missing service does.
Ref<GameObject> NoticeWindowService::FindPrefab() {
    return With<NoticeWindowService>(Ref<GameObject>(), [](NoticeWindowService& service) {
        const auto bundle = Bundle::FindOpen(service.bundleName);
        return bundle ? bundle->Load<GameObject>(service.windowAssetName) : nullptr;
    });
}

Ref<UiPage> NoticeWindowService::OpenNoticeWindow(int sortOrder, Callback closed, Callback built) {
    UiPageOptions window;
    window.prefab = FindPrefab();
    if (!window.prefab) return {};
    return WindowRegistry::OpenWindow(window, sortOrder, std::move(built), std::move(closed));
}

Ref<UiPage> NoticeWindowService::Show(NoticeKind kind, int sortOrder, std::string text, int choice,
                                      Callback closed, float fadeSeconds) {
    // Everything is captured by value, since the callback is handed on and must not depend on this
    // call's arguments. `choice` matters to Choose alone.
    return OpenNoticeWindow(sortOrder, std::move(closed), [=, text = std::move(text)](GameObject& window) {
        const auto view = RequireComponent<INoticeView>(window.GetTransform());
        switch (kind) {
            case NoticeKind::Read: return view->ShowMode0(text, fadeSeconds);
            case NoticeKind::Wait: return view->ShowMode1(text, fadeSeconds);
            case NoticeKind::Choose: return view->ShowMode2(text, choice, fadeSeconds);
            case NoticeKind::Confirm:
            case NoticeKind::Leave: return view->ShowMode3(text, fadeSeconds);
        }
    });
}

Ref<INoticeView> NoticeWindowService::GetView(const Ref<UiPage>& page) {
    return page && page->content ? page->content->GetComponent<INoticeView>() : nullptr;
}

}  // namespace mirelane
