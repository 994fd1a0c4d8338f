#pragma once

#include "game/foundation/singleton.h"
#include "game/platform/message_window_view.h"
#include "game/ui/open_page.h"

namespace mirelane {

/// Saves and loads, each behind a window that stays for `seconds` at least and tells of a failure.
///
/// Each entry answers that window's page, which is gone when all is over. Null means that nothing was done:
/// there is no service, or its window can't be opened, which is logged as an error.
class MessageWindowService final : public SingletonBehaviour<MessageWindowService> {
public:
    using Notice = MessageWindowView::Notice;

    std::string bundleName = "windows", windowName = "saving";  // like those of the notices

    /// Saves the story into the slot, and then the system data.
    static Ref<UiPage> ShowWithCallback(int slot, float seconds, Notice wait = {});
    /// Loads the slot into the save manager.
    static Ref<UiPage> ShowLoadWithCallback(int slot, float seconds, Notice wait = {});
    /// Saves the system data, if they have changed.
    static Ref<UiPage> ShowTimed(float seconds, Notice wait = {});
    /// Loads the system data, whatever the slot.
    static Ref<UiPage> ShowTimedWithSlot(int slot, float seconds, Notice wait = {});

    /// Null when the page went before it had a view.
    static Task<Ref<MessageWindowView>> GetViewAsync(Ref<UiPage> page) {
        return BuiltView<MessageWindowView>(page);
    }

    void Awake() override { CheckInstance(); }
    static void Describe(Description& d);

private:
    /// `request` is called as soon as the view is there.
    static Ref<UiPage> OpenWindow(std::function<void(MessageWindowView&)> request);
};

}  // namespace mirelane
