#pragma once

#include "game/ui/ui_modal_handler.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// A page over the screen, or between its layers, that fades from one colour to another. Its prefab has an
/// IUiModalHandler.
class ScreenFadeOverlay final : public Asset {
public:
    /// An error when there is nobody to open pages.
    void Open(int layer, const UiPageOptions& options);
    /// Opens the page again when it was closed, and begins as soon as it is there.
    void StartFade(Color from, Color to, float duration);
    /// Nothing is covered any more. The page stays.
    void Close();

private:
    Task<> Fade(Color from, Color to, float duration);

    int layer = -1;
    UiPageOptions options;
    Ref<UiPage> page;
    Task<> fade;
};

}  // namespace mirelane
