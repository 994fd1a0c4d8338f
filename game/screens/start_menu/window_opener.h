#pragma once

#include "game/screens/common/menu_windows.h"

namespace mirelane {

struct WindowRequest {
    /// A name alone stands for the registry's record of that name.
    WindowRecord target;
    int sortOrder = menuSortOrder;

    static void Describe(auto& v) {
        v.Field("target", &WindowRequest::target);
        v.Field("sortOrder", &WindowRequest::sortOrder);
    }
};

/// Lets an event of a prefab open a window.
class WindowOpener final : public Component {
public:
    Ref<GameObject> current, next;
    WindowRequest request;

    void Open();
    /// Opens the window as a bare page, once the start-up is through; never, if the opener goes before.
    Task<> OpenWhenReady();
    /// Brings the cover of fades down among the backdrops.
    static void SetManagerLayer();

    static void Describe(Description& d);

private:
    const WindowRecord& Target() const;
};

}  // namespace mirelane
