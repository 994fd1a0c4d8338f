#pragma once

#include <vector>

#include "game/screens/common/front_page_screen.h"
#include "game/screens/workshop/turning_parts.h"

namespace mirelane {

/// The workshop, where the wick wheels turn. From the bench the player goes to each kind of lantern.
class OptionDialScreen final : public FrontPageScreen {
public:
    /// Each lies on a plate: its parent, which has an image.
    std::vector<Ref<RectTransform>> dialParts;
    std::vector<float> dialSpeeds;

    void SpinParts(float deltaTime) { TurnParts(dialParts, dialSpeeds, deltaTime); }

    void Tick(float deltaTime) override;
    void Start() override;
    static void Describe(Description& d);

private:
    /// The keys begin on the second entry, as the first one's page is there already.
    void OnOpened() override;
    void OnPageSwapped() override {}
};

class OptionDialScreenInput final : public ControllerGroup<OptionDialScreen> {};

}  // namespace mirelane
