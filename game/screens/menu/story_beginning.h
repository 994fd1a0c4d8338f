#pragma once

#include "game/screens/common/widgets/spinner_indicator.h"

namespace mirelane {

/// On the page of a story. Until the first line is there the menu's tab isn't, and lights go round if loading
/// takes its time.
class StoryBeginning final : public Component {
public:
    Ref<GameObject> menuTab;
    Ref<SpinnerIndicator> lights;
    float patience = 0.5f;  // seconds of loading before the lights come

    void Update() override;
    static void Describe(Description& d);

private:
    void Begin() const;

    bool hasBegun = false;
    float loading = 0;  // seconds
};

}  // namespace mirelane
