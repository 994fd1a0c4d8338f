#pragma once

#include "game/ui/ui_modal_handler.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// A page over the screen, or between its layers, that fades from one colour to another. Its prefab has an
/// IUiModalHandler.
class ScreenFadeOverlay final : public Asset {
public:
    /// Opens the page; nothing of it can be seen.
    ScreenFadeOverlay(int layer, UiPageOptions options);

    /// Opens the page again if it was closed, and begins as soon as it is there. A transparent colour ends
    /// with nothing to be seen.
    void StartFade(Color from, Color to, float duration);
    /// Nothing is covered any more. The page stays.
    void Close();

private:
    Task<> Fade(Color from, Color to, float duration);

    int layer;
    UiPageOptions options;
    Ref<UiPage> page;
    Task<> running;
};

}  // namespace mirelane
