#pragma once

#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "game/animation/looks/view_component.h"
#include "game/screens/common/exit_prompt.h"
#include "game/screens/common/menu_screen.h"
#include "game/ui/items/slide_panel.h"

namespace mirelane {

/// What the gallery and its viewer do alike. Each fades as a whole, by the view on its object, so that one
/// can give way to the other.
class PictureScreen : public MenuScreen {
public:
    /// Shown while the back button is down.
    Ref<GameObject> exitPrompt;
    /// The detail that it is about; -1 before there is one.
    int currentIndex = -1;

    bool IsFading() const { return fade.IsPlaying(); }

    void Awake() override;
    void Start() override;
    void OnEnable() override {
        MenuScreen::OnEnable();
        Input::WantActiveTouches(true);
    }
    void OnDisable() override { Input::WantActiveTouches(false); }

protected:
    /// The screen is uncovered, the back button slides in, and `settling` comes down to its size. The
    /// sub-step counts when that is done.
    void Arrive(SlidePanel& backButton, Transform& settling);
    bool HasArrived() const { return steps[1] > 0 && !UiPageManager::IsBusy(); }
    /// Fades the screen as a whole, in place of a running fade.
    void FadeSelf(float from, float to, float seconds);
    /// For the events of the back button. True when they come to leaving.
    bool WantsToLeave(UiEventKind code) { return wayOut.Hear(code) == ExitPrompt::Answer::Close; }
    /// And is about to, as soon as its key is let go.
    bool IsWayOutHeld() const { return wayOut.IsArmed(); }

    Ref<ViewComponent> selfView;

private:
    ExitPrompt wayOut;
    Tween fade;
};

/// All three axes alike.
constexpr Vector3 EvenScale(float scale) { return {scale, scale, scale}; }

}  // namespace mirelane
