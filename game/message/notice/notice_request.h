#pragma once

#include <optional>

#include "engine/tasks/task.h"
#include "game/message/notice/notice_widget.h"

namespace mirelane {

/// Opens notices, out of the prefab that the scene names.
class NoticeWindowService final : public SingletonBehaviour<NoticeWindowService> {
public:
    std::string bundleName = "windows", windowAssetName = "notice";

    void Awake() override { CheckInstance(); }
    static void Describe(auto& v) {
        v.Field("bundleName", &NoticeWindowService::bundleName);
        v.Field("windowAssetName", &NoticeWindowService::windowAssetName);
    }
};

/// One notice, from its opening to its answer. It closes with this object.
class NoticeRequest {
public:
    static constexpr int yes = 1;  // the second of two buttons

    NoticeRequest(NoticeKind kind, int sortOrder, std::string text, float fadeSeconds, int choice = -1);
    NoticeRequest(const NoticeRequest&) = delete;
    ~NoticeRequest() { Dispose(); }

    /// Nobody has answered yet. A window that can't be built, nobody will.
    bool IsActive() const { return state->active && state->window; }
    /// The number of the button; -1 when it was closed without an answer, or could not be shown.
    int Result() const { return state->result; }
    /// Without a window for notices nobody was asked.
    bool WasShown() const { return shown; }
    /// Closes one that goes by itself.
    void Close(float fadeSeconds) const;
    void Dispose();

private:
    struct State {
        bool active = true;
        int result = -1;
        Ref<UiPage> window;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
    bool shown = false;
};

/// Asks or tells the player something, above all windows, and answers the `Result`; nothing when it couldn't
/// be shown. The notice goes with its asker.
Task<std::optional<int>> AskPlayer(const Object& asker, NoticeKind kind, std::string textKey);

}  // namespace mirelane
