#pragma once

#include <memory>
#include <optional>

#include "engine/tasks/task.h"
#include "game/message/notice/notice_window_service.h"

namespace mirelane {

/// One notice, from its opening to its answer. Whoever holds it calls `Update` once a frame, and the notice
/// closes with this object. A coroutine has it easier with `AskPlayer`.
class NoticeRequest {
public:
    using Pointer = std::shared_ptr<NoticeRequest>;

    static constexpr int yes = 1, no = 2;
    static constexpr int usualSortOrder = 15;
    static constexpr float usualFade = 1.0f / 6;

    NoticeRequest() = default;
    NoticeRequest(const NoticeRequest&) = delete;
    ~NoticeRequest() { Dispose(); }

    template <NoticeKind kind>
    static Pointer CreateKind(int sortOrder, std::string text, float fadeSeconds) {
        return Make(kind, sortOrder, std::move(text), -1, fadeSeconds);
    }
    static constexpr auto Create = &CreateKind<NoticeKind::Read>, CreateKind1 = &CreateKind<NoticeKind::Wait>,
                          CreateKind3 = &CreateKind<NoticeKind::Confirm>,
                          CreateKind4 = &CreateKind<NoticeKind::Leave>;
    /// A question. The keys begin on the answer `choice`.
    static Pointer CreateWithParam(int sortOrder, std::string text, int choice, float fadeSeconds) {
        return Make(NoticeKind::Choose, sortOrder, std::move(text), choice, fadeSeconds);
    }
    /// From now on it stands for this notice, in place of the one before.
    void Setup(NoticeKind kind, int sortOrder, std::string text, int choice, float fadeSeconds);
    /// So many calls of `Update` pass before the window opens.
    void SetStartDelay(int updates) { startDelay = updates; }

    void Update();
    /// Fades out a notice that goes by itself. One that isn't on the screen yet ends at once.
    void OnProgress(float fadeSeconds);
    void Dispose();

    /// Nobody has answered yet. A window that can't be built, nobody will.
    bool IsActive() const { return active; }
    /// The button's answer; -1 when it was closed without one, or could not be shown.
    int Result() const { return *result; }
    /// Without a window for notices nobody was asked.
    bool WasShown() const { return shown; }

private:
    static Pointer Make(NoticeKind kind, int sortOrder, std::string text, int choice, float fadeSeconds);

    std::function<Ref<UiPage>()> open;  // until the window is opened
    int startDelay = 0;
    bool active = false, shown = false;
    Ref<UiPage> window;
    std::shared_ptr<int> result = std::make_shared<int>(-1);  // the window writes it when it closes
};

/// Asks or tells the player something, with the keys on "no", and answers the `Result`; nothing when it
/// couldn't be shown. The notice goes with its asker.
Task<std::optional<int>> AskPlayer(const Object& asker, NoticeKind kind, std::string textKey,
                                   int sortOrder = NoticeRequest::usualSortOrder);
/// The same for a text that has been looked up.
Task<std::optional<int>> AskPlayerInWords(const Object& asker, NoticeKind kind, std::string text,
                                          int sortOrder = NoticeRequest::usualSortOrder);

}  // namespace mirelane
