#pragma once

#include "game/message/notice/notice_request.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// Asks the player something, and keeps the answer for whoever opened it.
class ConfirmWindow final : public UiWindow {
public:
    std::string questionKey;

    /// The number of the button; -1 as long as nobody has answered.
    int answer = -1;
    bool IsConfirmed() const { return answer == NoticeRequest::yes; }

    void BindCanvas() override;
    static void Describe(Description& d);

private:
    Task<> Ask();
};

}  // namespace mirelane
