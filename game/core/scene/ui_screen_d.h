#pragma once

#include "game/core/scene/ui_menu_hook.h"
#include "game/ui/controller_group.h"

namespace mirelane {

/// The group of the system screen. Its controller is the hook, which the core system knows for as long as
/// the screen is there.
class UiScreenD final : public ControllerGroup<IUiMenuHook> {
public:
    /// For closed callbacks: an error when the object is no system screen.
    static Ref<IUiMenuHook> HookOf(GameObject& window);
    /// Closes the system screen, if there is one, without a word to whoever opened it.
    static void CloseSilently();

    void Initialise() override;
    void RequestClose() override;
    bool HandleEvent(const UiItemEventRecord& event) override;
};

}  // namespace mirelane
