/*
 * Shows one or more pictures in a frame, each for a time or until it is skipped. Tick walks
 * through the stages: the backdrop goes, a picture stands, and then the frame fades out for the
 * next one or the backdrop returns. Show, FadingOut and Swap form the loop between pictures, in
 * which `timer` serves both the display and the pause before a swap.
 */
#include "game/screens/postcard/timed_picture_screen.h"

#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/menu_windows.h"

namespace mirelane {
namespace {

const Registered<TimedPictureScreen> registeredTimedPictureScreen;
const Registered<TimedPictureScreenInput> registeredTimedPictureScreenInput;

constexpr float backdropTime = 0.8f;

}  // namespace

void TimedPictureScreen::Describe(Description& d) {
    d.Field("frame", &TimedPictureScreen::frame);
    d.Field("picture", &TimedPictureScreen::picture);
    d.Field("sprites", &TimedPictureScreen::sprites);
    d.Field("fadeTime", &TimedPictureScreen::fadeTime);
    d.Field("displayTime", &TimedPictureScreen::displayTime);
    d.Field("swapDelay", &TimedPictureScreen::swapDelay);
    d.Method("Skip", &TimedPictureScreen::Skip);
}

void TimedPictureScreen::Awake() {
    SkippableScreen::Awake();
    Require(frame, *this, "frame");
    Require(picture, *this, "picture");
    Require(sprites, *this, "sprites");
    CloseMenuWindow("wait");
}

bool TimedPictureScreen::Skip() {
    // Setting the timer to 0 is enough, as StepShow moves on in its next step. The answer is true
    // for a running screen even when there is nothing to skip.
    if (IsRunning() && IsIn(Stage::Show)) timer = 0;
    return IsRunning();
}

void TimedPictureScreen::Tick(float) {
    switch (Current<Stage>()) {
        case Stage::Open:
            MenuBackdrop::Hide(backdropTime);
            picture->image->SetNativeSize();
            return GoTo(Stage::Opening);
        case Stage::Opening:
            if (MenuBackdrop::IsTransitioning()) return;
            UiPageManager::SetMenuInputEnabled(true);
            return StartTimer();
        case Stage::Show: return StepShow();
        case Stage::FadingOut:
            if (ViewOf(frame).animating) return;
            timer = swapDelay;
            return GoTo(Stage::Swap);
        case Stage::Swap: return StepSwap();
        case Stage::Closing:
            if (!MenuBackdrop::IsTransitioning()) GoTo(Stage::Final);
            return;
        case Stage::Final: return EndIn(Stage::Finished);
        case Stage::Finished: return;
    }
}

void TimedPictureScreen::StartTimer() {
    constexpr float standingStill = 10;
    // Without a display time the timer is never counted down. The 10 just has to be above 0, so
    // that the picture stands until a skip.
    timer = displayTime > 0 ? displayTime : standingStill;
    GoTo(Stage::Show);
}

void TimedPictureScreen::StepShow() {
    // The display time begins after the fade, so the fade takes nothing from it.
    if (ViewOf(frame).animating) return;
    if (displayTime > 0) CountDown();
    if (IsSkipPressed()) timer = 0;
    if (timer > 0) return;
    // With a count of 1, the index becomes 1 and the screen closes. With 2, it first becomes 1 and
    // picks sprite 1, then 2 and closes.
    if (++index < PictureCount) {
        DisplayAnim::PlayMaterialFade(ViewOf(frame), 0, fadeTime);
        GoTo(Stage::FadingOut);
    } else {
        MenuBackdrop::ShowDayOrNight(backdropTime);
        GoTo(Stage::Closing);
    }
}

void TimedPictureScreen::StepSwap() {
    if (!CountDown()) return;
    DisplayAnim::PlayMaterialFade(ViewOf(frame), 1, fadeTime);
    StartTimer();
    // Swapped in the tick in which the fade begins, while the frame is still faded out, so the
    // change isn't seen.
    picture->image->sprite = At(sprites, index);
    picture->image->SetNativeSize();
}

}  // namespace mirelane
