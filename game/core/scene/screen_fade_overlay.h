#pragma once

#include "game/foundation/update_dispatcher.h"
#include "game/ui/ui_modal_handler.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// A page over the screen, or between its layers, that fades from one colour to another. Its prefab has an
/// IUiModalHandler.
class ScreenFadeOverlay final : public Asset, public IUpdateHandler {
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
    /// Forgets its page. That stays as it is, and so does all else.
    void Detach();
    /// Its page is being built, or it fades.
    bool IsActive() const { return step != Step::Idle; }

    /// Each frame while it is active.
    void Update();
    void OnUpdate(int) override { Update(); }

    void WriteState(ByteStreamWriter& writer);
    /// A fade that was saved on its way goes on to its end.
    void ReadState(ByteStreamReader& reader);

private:
    enum class Step { Building, Idle, Fading };

    /// Once it is built, it begins with the fade that the colours and the duration tell.
    void OpenPage();
    void TakeContent();
    void EndFade();
    void Enter(Step next);

    Step step = Step::Idle;
    int layer = -1;
    UiPageOptions options;
    Ref<UiPage> page;
    Ref<IUiModalHandler> content;
    bool wasBuilt = false;

    Color toColour = Color::Black();
    float duration = 0;
};

}  // namespace mirelane
