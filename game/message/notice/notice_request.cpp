/*
 * Carries a notice from request to answer. `Setup` only stores a closure that opens the window;
 * `Update` counts down the delay, runs the closure once and then watches the page until it is
 * gone. The answer comes back through a shared cell that the window's callback fills.
 */
#include "game/message/notice/notice_request.h"

#include "engine/base/log.h"
#include "engine/tasks/waits.h"
#include "game/core/system_api.h"

namespace mirelane {

NoticeRequest::Pointer NoticeRequest::Make(NoticeKind kind, int sortOrder, std::string text, int choice,
                                           float fadeSeconds) {
    auto request = std::make_shared<NoticeRequest>();
    request->Setup(kind, sortOrder, std::move(text), choice, fadeSeconds);
    return request;
}

void NoticeRequest::Setup(NoticeKind kind, int sortOrder, std::string text, int choice, float fadeSeconds) {
    Dispose();
    // A fresh cell for each notice: the callback of an earlier window still holds the old one, and
    // can't overwrite this answer.
    result = std::make_shared<int>(-1);
    const auto closed = [answer = result](GameObject& object) {
        const auto view = object.GetComponent<INoticeView>();
        // A window taken away while its view is still open leaves the -1.
        if (view && !view->IsOpen()) *answer = view->LastResult();
    };
    open = [=, text = std::move(text)] {
        const auto page = NoticeWindowService::Show(kind, sortOrder, text, choice, closed, fadeSeconds);
        if (!page) Log::Warning("a notice can't be shown: " + text);
        return page;
    };
    // `SetStartDelay` therefore has to come after `Setup`. With a delay of 2, the third `Update`
    // opens the window.
    startDelay = 0;
    active = true;
    shown = false;
}

void NoticeRequest::Update() {
    if (!active) return;
    if (startDelay > 0) {
        --startDelay;
        return;
    }
    if (open) window = std::exchange(open, {})();
    // Stays true once a view was seen, as the view may be gone when this is asked.
    shown = shown || NoticeWindowService::GetView(window);
    active = static_cast<bool>(window);
}

void NoticeRequest::OnProgress(float fadeSeconds) {
    if (const auto view = NoticeWindowService::GetView(window))
        view->Close(fadeSeconds);
    else
        Dispose();
}

void NoticeRequest::Dispose() {
    active = false;
    open = {};
    if (window) WindowRegistry::ClosePageWindow(std::exchange(window, nullptr));
}

Task<std::optional<int>> AskPlayer(const Object& asker, NoticeKind kind, std::string textKey, int sortOrder) {
    return AskPlayerInWords(asker, kind, SystemApi::GetTextByKey(textKey), sortOrder);
}

Task<std::optional<int>> AskPlayerInWords(const Object&, NoticeKind kind, std::string text, int sortOrder) {
    // Lives in the coroutine's frame, so its destructor closes the window if the coroutine is
    // dropped.
    NoticeRequest notice;
    notice.Setup(kind, sortOrder, std::move(text), NoticeRequest::no, NoticeRequest::usualFade);
    for (notice.Update(); notice.IsActive(); notice.Update()) co_await NextFrame();
    if (!notice.WasShown()) co_return std::nullopt;
    co_return notice.Result();
}

}  // namespace mirelane
