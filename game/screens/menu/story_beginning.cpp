/*
 * Checks once a frame whether the story has its first line, keeping the tab off until then and
 * fading it in after. From that moment Update only steps the lights.
 */
#include "game/screens/menu/story_beginning.h"

#include "game/core/game_api.h"
#include "game/core/game_state_controller.h"
#include "game/core/story/story.h"
#include "game/foundation/game_time.h"
#include "game/platform/loading_task_tracker.h"
#include "game/screens/common/fade_view.h"

namespace mirelane {

static const Registered<StoryBeginning> registeredStoryBeginning;

void StoryBeginning::Describe(Description& d) {
    d.Field("menuTab", &StoryBeginning::menuTab);
    d.Field("lights", &StoryBeginning::lights);
    d.Field("patience", &StoryBeginning::patience);
}

void StoryBeginning::Update() {
    lights->Step(0);
    if (hasBegun) return;
    hasBegun = GameStateController::HasInstance() && GameApi::IsStarted() && Story::history &&
               Story::history->CountLines() > 0;
    if (hasBegun) return Begin();
    menuTab->SetActive(false);  // no sooner: the page has to find it first
    // Only frames with a pending task count. At 0.2 seconds a frame and a patience of 0.5, the
    // third brings the sum to 0.6 and shows the lights; later frames return here, so they are
    // shown once.
    if (LoadingTaskTracker::PendingCount() == 0 || loading > patience) return;
    loading += GameTime::DeltaTime();
    if (loading > patience) lights->Show(0);
}

void StoryBeginning::Begin() const {
    constexpr float tabSeconds = 0.3f;
    menuTab->SetActive(true);
    FadeView(*RequireComponent<ViewComponent>(menuTab->GetTransform()), 1, tabSeconds);
    if (loading > patience) lights->Hide(0);
}

}  // namespace mirelane
