/*
 * Checks the geometry, timing and saved form of backdrops whose panels slide apart and together.
 * The fixture builds bare screens with just the panels they move, and time is passed to Step by
 * hand, so positions can be compared exactly. Saving is tested from both sides: the numbers a
 * screen writes, and how it takes up an animation, or refuses a bad count, when it reads.
 */
#include <cstdint>
#include <vector>

#include "game/screens/backdrops/panel_screens.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

struct SlidingPanelsTest : EngineTest {
    template <class Screen>
    static Screen& New(int panels) {
        auto& screen = GameObject::New("screen").AddComponent<Screen>();
        while (panels-- > 0) {
            screen.panels.emplace_back(&GameObject::New("panel", screen.transform).GetTransform());
            // The odd height is a marker: Places checks that it is still 7, which proves that
            // sliding changes x alone.
            screen.panels.back()->SetLocalPosition({0, 7, 0});
        }
        return screen;
    }
    static std::vector<float> Places(const SlidingPanels& screen) {
        std::vector<float> places;
        for (const auto& panel : screen.panels) {
            EXPECT_EQ(panel->LocalPosition().y, 7);
            places.push_back(panel->LocalPosition().x);
        }
        return places;
    }
    /// The numbers behind the header.
    static std::vector<std::int32_t> Saved(const auto& screen) {
        ByteStreamWriter writer(256);
        screen.WriteState(writer);
        ByteStreamReader reader(writer.Written());
        std::vector<std::int32_t> numbers;
        while (reader.Remaining() > 0) numbers.push_back(reader.Read<std::int32_t>());
        return numbers;
    }
};

TEST_F(SlidingPanelsTest, TwoPanelsOpenSlowlyAtFirstAndCloseSlowlyAtLast) {
    // Half the time gives an eighth of the way, as 0.5 cubed is 0.125: for 970 that is 121.25.
    // Closing runs the same curve backwards, so at half time an eighth is still left.
    const auto check = [](SlidingPanels& screen, float way) {
        screen.Open(1);
        screen.Step(0.5f);
        EXPECT_THAT(Places(screen), ElementsAre(-way / 8, way / 8));
        // Goes beyond the end, 1.25 of 1, and the panels must stop at the full way.
        screen.Step(0.75f);
        EXPECT_THAT(Places(screen), ElementsAre(-way, way));
        EXPECT_TRUE(screen.IsIdle());
        EXPECT_EQ(screen.GetState(), SlidingPanels::Request::Open);

        screen.Close(1);
        screen.Step(0.5f);
        EXPECT_TRUE(screen.IsAnimating());
        // Stopping leaves the panels where they are; the step after it must not move them.
        screen.StopAnimation();
        screen.Step(1);
        EXPECT_THAT(Places(screen), ElementsAre(-way / 8, way / 8));
        screen.Close(0);
        // A duration of zero still needs one step, even an empty one, to take effect.
        screen.Step(0);
        EXPECT_THAT(Places(screen), ElementsAre(0, 0));
    };
    check(New<SplitSlideGroup>(2), 970);
    check(New<SplitPanelScreen>(2), 2738);
}

TEST_F(SlidingPanelsTest, TheOuterShuttersOpenLastAndAreClosedFirst) {
    auto& screen = New<FourPanelScreen>(4);
    screen.Open(2);
    screen.Step(1);
    // At half time the inner pair is an eighth of the way out while the outer pair is just at its
    // closed place, 724. In the second half the outer pair travels its own 970, to 1694.
    EXPECT_THAT(Places(screen), ElementsAre(-121.25f, 121.25f, -724, 724));
    screen.Step(1);
    EXPECT_THAT(Places(screen), ElementsAre(-970, 970, -1694, 1694));
    screen.Close(2);
    screen.Step(1);
    EXPECT_THAT(Places(screen), ElementsAre(-121.25f, 121.25f, -724, 724));
    EXPECT_TRUE(screen.IsAnimating());
    screen.Step(1);
    EXPECT_THAT(Places(screen), ElementsAre(0, 0, -724, 724));
    EXPECT_TRUE(screen.IsIdle());
}

TEST_F(SlidingPanelsTest, TheSavedFormsHoldARecordForEachAnimation) {
    auto& doors = New<SplitSlideGroup>(2);
    EXPECT_THAT(Saved(doors), ElementsAre(0));
    doors.PlayOpen(1);
    EXPECT_THAT(Saved(doors), ElementsAre(1, -1));

    auto& shutters = New<FourPanelScreen>(4);
    shutters.Open(1);
    // The shutters write a count and then a record for each animation, here 1 and -1 twice. A
    // finished animation leaves a 0 in its place, and only stopping brings the count itself to 0.
    EXPECT_THAT(Saved(shutters), ElementsAre(2, 1, -1, 1, -1));
    shutters.Step(1);
    EXPECT_THAT(Saved(shutters), ElementsAre(2, 0, 0));
    shutters.StopAnimation();
    EXPECT_THAT(Saved(shutters), ElementsAre(0));
}

TEST_F(SlidingPanelsTest, AnAnimationOutOfASaveRunsOn) {
    auto half = ValueAnimation::CreateRegistered(EaseValue::firstId, 0, 0, 1, 0);
    half->Play(2).Update(1);
    ByteStreamWriter writer(256);
    SerialiseAnimation(writer, half);

    auto& doors = New<SplitSlideGroup>(2);
    ByteStreamReader reader(writer.Written());
    doors.ReadState(reader);
    doors.Step(0.5f);
    // The saved animation was at 1 of 2, and the step brings it to 1.5, three quarters: 0.75 * 970
    // = 727.5.
    EXPECT_THAT(Places(doors), ElementsAre(-727.5f, 727.5f));
}

TEST_F(SlidingPanelsTest, ACountBeyondTheEndOfASaveIsRefused) {
    ByteStreamWriter writer(256);
    writer.Value(INT32_MAX, 0, 0);
    auto& shutters = New<FourPanelScreen>(4);
    // The strict reader turns the impossible count into an error, while the lenient one lets the
    // screen go on without animations.
    ByteStreamReader strict(writer.Written()), lenient(writer.Written(), false);
    EXPECT_THROW(shutters.ReadState(strict), Error);
    shutters.ReadState(lenient);
    EXPECT_THAT(Saved(shutters), ElementsAre(0));
}

}  // namespace
}  // namespace mirelane
