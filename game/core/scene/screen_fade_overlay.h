#pragma once

#include "game/ui/ui_modal_handler.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// A page over the screen, or between its layers, that fades from one colour to another. Its prefab has an
/// IUiModalHandler.
class ScreenFadeOverlay final : public Asset {
public:
    Color fromColour = Color::Black();  // after a fade, the one that it ended with

    /// Nothing can be seen of the page. It is an error when there is none to be had.
    void Open(int newLayer, UiPageOptions newOptions);
    /// Does nothing before the page is first built; one that was closed since is opened again. A transparent
    /// colour ends with nothing to be seen.
    void StartFade(Color from, Color to, float seconds);
    /// The colour stays as it is now.
    void Stop();
    /// Nothing is covered any more. The page stays.
    void Close();
    /// Forgets its page, which stays as it is.
    void Detach();
    /// Its page is being built, or it fades.
    bool IsActive() const { return active; }

    void WriteState(ByteStreamWriter& writer);
    /// A fade that was saved on its way goes on to its end.
    void ReadState(ByteStreamReader& reader);

private:
    /// Builds the page, and begins with that fade.
    Task<> Build(Color from, Color to, float seconds);
    void OpenPage(Color from, Color to, float seconds);
    void WatchFade();
    Task<> AwaitEnd();

    int layer = -1;
    UiPageOptions options;
    Ref<UiPage> page;
    Ref<IUiModalHandler> content;
    bool wasBuilt = false;

    Color toColour = Color::Black();
    float duration = 0;
    bool active = false;
    Task<> running;
};

}  // namespace mirelane
