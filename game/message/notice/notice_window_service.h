#pragma once

#include "game/message/notice/i_notice_view.h"
#include "game/ui/open_page.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

/// What a notice asks of the player; the view's modes 0 to 4.
enum class NoticeKind {
    Read,     // any press closes it
    Wait,     // it goes by itself
    Choose,   // yes or no
    Confirm,  // one button
    Leave,    // looks like `Confirm`
};

/// Opens notices, out of the prefab that the scene names. Screens ask through `AskPlayer` or a NoticeRequest.
/// Each entry answers the window's page; null without a service, or without that prefab.
class NoticeWindowService final : public SingletonBehaviour<NoticeWindowService> {
public:
    using Callback = WindowRegistry::Callback;

    /// One that is always open: what is preloaded goes while the language changes.
    std::string bundleName = "windows";
    std::string windowAssetName = "notice";

    /// What a notice is made of. Without it none will ever be shown.
    static Ref<GameObject> FindPrefab();
    static Ref<UiPage> OpenNoticeWindow(int sortOrder, Callback closed, Callback built = {});
    /// The view is given the text as soon as it is there.
    static Ref<UiPage> Show(NoticeKind kind, int sortOrder, std::string text, int choice, Callback closed,
                            float fadeSeconds);
    template <NoticeKind kind>
    static Ref<UiPage> ShowMode(int sortOrder, std::string text, Callback closed, float fadeSeconds) {
        return Show(kind, sortOrder, std::move(text), -1, std::move(closed), fadeSeconds);
    }
    static constexpr auto ShowMode0 = &ShowMode<NoticeKind::Read>, ShowMode1 = &ShowMode<NoticeKind::Wait>,
                          ShowMode3 = &ShowMode<NoticeKind::Confirm>,
                          ShowMode4 = &ShowMode<NoticeKind::Leave>;
    static Ref<UiPage> ShowMode2(int sortOrder, std::string text, int choice, Callback closed,
                                 float fadeSeconds) {
        return Show(NoticeKind::Choose, sortOrder, std::move(text), choice, std::move(closed), fadeSeconds);
    }

    /// Null as long as the window isn't built.
    static Ref<INoticeView> GetView(const Ref<UiPage>& page);
    /// Null when the page went before it had a view.
    Task<Ref<INoticeView>> WaitForViewAsync(Ref<UiPage> page) { return BuiltView<INoticeView>(page); }

    void Awake() override;
    static void Describe(Description& d);
};

}  // namespace mirelane
