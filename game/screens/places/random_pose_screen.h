#pragma once

#include <vector>

#include "game/screens/common/list_page.h"
#include "game/screens/common/list_screen.h"
#include "game/screens/places/pose_picture.h"

namespace mirelane {

/// The places and the songs: lists to read, while views of the country pass by in any order.
class RandomPoseScreen final : public ListScreen {
public:
    /// It stays until the back button is let go.
    RandomPoseScreen() { exitPrompt.impatient = false; }

    /// It closes behind the boathouse's doors, and not behind the village's shutters.
    bool dayNightBackdrop = false;

    void ResetTabPositions() { RaiseOnly(entries, nullptr); }
    /// Does nothing before the picture that passes begins to fade out.
    void PlayNextPicture();

    void Tick(float deltaTime) override;
    void Start() override;
    static void Describe(Description& d);

private:
    void OpenStep() override;
    void ShowBackdrop() override;

    std::vector<Ref<PosePicture>> pictures;
    NoRepeatPicker picker;
    int pictureTurn = 0;
};

class RandomPoseScreenInput final : public ControllerGroup<RandomPoseScreen> {};

using RandomPosePage = FadePage;
class RandomPoseListPage final : public ListPage {};

}  // namespace mirelane
