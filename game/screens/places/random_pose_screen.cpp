/*
 * Sends pictures past one at a time behind a list screen. Start gathers them, and Tick then tries
 * each frame to start another, which succeeds once none is showing. Opening is put off while the
 * backdrop still moves.
 */
#include "game/screens/places/random_pose_screen.h"

#include <algorithm>

#include "game/screens/backdrops/menu_backdrop.h"

namespace mirelane {

static const Registered<RandomPoseScreen> registeredRandomPoseScreen;
static const Registered<RandomPoseScreenInput> registeredRandomPoseScreenInput;
static const Registered<RandomPoseListPage> registeredRandomPoseListPage;

void RandomPoseScreen::Describe(Description& d) {
    ListScreen::Describe(d);
    d.Field("dayNightBackdrop", &RandomPoseScreen::dayNightBackdrop);
}

void RandomPoseScreen::Start() {
    ListScreen::Start();
    pictures = FindAllBelow<PosePicture>();
}

void RandomPoseScreen::Tick(float deltaTime) {
    ListScreen::Tick(deltaTime);
    PlayNextPicture();
}

void RandomPoseScreen::OpenStep() {
    if (!MenuBackdrop::IsTransitioning()) ListScreen::OpenStep();
}

void RandomPoseScreen::ShowBackdrop() {
    if (dayNightBackdrop)
        MenuBackdrop::ShowDayOrNight(backdropSeconds);
    else
        MenuBackdrop::ShowByTimeOfDay(backdropSeconds);
}

void RandomPoseScreen::PlayNextPicture() {
    const auto isShowing = [](const auto& picture) { return picture->showing; };
    if (pictures.empty() || std::ranges::any_of(pictures, isShowing)) return;
    // The picker chooses the picture, but the turn counts every pass: PlayPan gets 0, 1, 2 and so
    // on, whichever picture it is.
    At(pictures, picker.Pick(static_cast<int>(pictures.size())))->PlayPan(pictureTurn++);
}

}  // namespace mirelane
