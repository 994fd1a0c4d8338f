/*
 * Starts the game up to its title and covers the screen with the sliding panels that MenuBackdrop
 * shows and hides. One test measures how much of the width they cover, one moves the clock to see
 * which prefab is chosen, and one asks for backdrops that cannot be had. Slides take several
 * frames, so the tests step the game until a transition is over before they look. Just one
 * backdrop is up at a time: it has to be gone before the next is asked for.
 */
#include "game/screens/backdrops/menu_backdrop.h"

#include <algorithm>
#include <functional>
#include <string>

#include "engine/base/clock.h"
#include "engine/interface/rectangle.h"
#include "game/screens/backdrops/sliding_panels.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

struct MenuBackdropTest : FolderTest {
    MenuBackdropTest() { game.WaitForTitle(); }
    // The date is static and outlives the fixture, so one set here would reach the tests that
    // follow.
    ~MenuBackdropTest() override { Clock::SetDate({}); }

    void Settle() { game.StepUntil(std::not_fn(&MenuBackdrop::IsTransitioning)); }
    /// The prefab of the backdrop that is there; it is gone afterwards.
    std::string TakeAway() {
        // A slide under way has to end first, and the name has to be read before the hiding, as
        // the page goes with the panels.
        Settle();
        const auto panels = Scene::Find<SlidingPanels>();
        const std::string name = panels->GetOwnerPage()->options.prefabName;
        MenuBackdrop::Hide(0);
        game.StepUntil([&] { return !panels; });
        return name;
    }
    /// How much of the screen's width the panels cover, looked at in every other pixel.
    static float Covered(const SlidingPanels& screen) {
        int covered = 0;
        // The odd numbers from -959 to 959 are 960 samples. A sample under two panels counts once,
        // so exactly 1 means no gap and exactly 0 a free screen.
        for (float x = -959; x < 960; x += 2)
            covered += std::ranges::any_of(screen.panels, [&](const Ref<Transform>& panel) {
                // The sample is taken into the panel's own space, so a turned or scaled panel is
                // measured rightly.
                return RectangleOf(*panel).GetRect().Contains(panel->ToLocal({x, 0, 0}).XY());
            });
        return static_cast<float>(covered) / 960;
    }

    GameRun game;
};

TEST_F(MenuBackdropTest, EachCoversTheScreenAndGivesItFreeAgain) {
    for (int index = 0; index <= MenuBackdrop::Mist; ++index) {
        SCOPED_TRACE(index);
        MenuBackdrop::Show(index, 0.2f);
        EXPECT_TRUE(MenuBackdrop::IsTransitioning());
        game.StepUntil([] { return static_cast<bool>(Scene::Find<SlidingPanels>()); });
        const auto panels = Scene::Find<SlidingPanels>();
        EXPECT_EQ(panels->transform->ChildCount(), panels->panels.size()) << "something would stay behind";
        Settle();
        EXPECT_EQ(Covered(*panels), 1);
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::Shown);
        EXPECT_TRUE(panels->GetOwnerPage()->pageBelow->IsContentShown());

        MenuBackdrop::Hide(0.2f);
        // Three frames are too few for the 0.2 seconds, so the next call meets a backdrop that is
        // still hiding.
        game.Step(3);
        MenuBackdrop::Show(MenuBackdrop::Mist, 0);  // not heard
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::Hiding);
        Settle();
        EXPECT_EQ(Covered(*panels), 0);
        EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
        game.StepUntil([&] { return !panels; });
        EXPECT_FALSE(Scene::Find<SlidingPanels>());
    }
}

TEST_F(MenuBackdropTest, DoorsAndShuttersFollowTheClock) {
    constexpr struct {
        // Times stand in pairs on both sides of a change, at 6, 16 and 22 o'clock. The doors
        // change at the first two, the shutters at all three.
        int hour, minute, doors, shutters;
    } cases[] = {{5, 59, 1, 4}, {6, 0, 0, 2}, {15, 59, 0, 2}, {16, 0, 1, 3}, {21, 59, 1, 3}, {22, 0, 1, 4}};
    for (const auto& [hour, minute, doors, shutters] : cases) {
        // Seconds since midnight: 5:59 is 359 minutes, or 21540.
        Clock::SetDate((hour * 60 + minute) * 60);
        MenuBackdrop::ShowDayOrNight(0);
        EXPECT_EQ(TakeAway(), "backdrop-" + std::to_string(doors)) << hour;
        MenuBackdrop::ShowByTimeOfDay(0);
        EXPECT_EQ(TakeAway(), "backdrop-" + std::to_string(shutters)) << hour;
    }
}

TEST_F(MenuBackdropTest, NobodyWaitsForOneThatDoesNotExist) {
    EXPECT_THROW(MenuBackdrop::Show(6, 0), IndexError);
    // Index 0 passes the check that 6 fails, so this one goes wrong later, when the window is
    // looked for.
    MenuBackdrop::Instance()->windowNames[0] = "no such window";
    MenuBackdrop::Show(0, 0);
    game.Step(3);
    EXPECT_FALSE(MenuBackdrop::IsTransitioning());
    // The failed one must not stand in the way of the next.
    MenuBackdrop::ShowFixed(0);
    EXPECT_EQ(TakeAway(), "backdrop-5");
}

}  // namespace
}  // namespace mirelane
