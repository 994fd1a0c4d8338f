/*
 * Drives the two picture windows through a simulated player and checks which view is shown, where
 * its pan begins and how it fades. Most tests open a window with a Walker, step frames, and then
 * read the state of the components directly. Frames matter throughout: a view that ends and the
 * one that follows overlap for a while, so the checks are placed before, during and after that
 * overlap. The last test feeds events straight into the back button instead.
 */
#include "game/screens/places/random_pose_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using PlacesTest = FolderTest;

TEST_F(PlacesTest, ViewsPassToAndFroAndNoneTwiceInARow) {
    for (const auto& [window, start] :
         {std::pair("places", Vector2{-262, 0}), std::pair("songs", Vector2{0, -140})}) {
        Walker walker;
        const auto pictures = walker.Open(window)->FindAllBelow<PosePicture>();
        // The search result is dereferenced unchecked, so this may be called only while some
        // picture is showing. That is why a turn ends with three more frames after the old view
        // has stopped.
        const auto showing = [&] {
            return *std::ranges::find_if(pictures, [](const auto& picture) { return picture->showing; });
        };
        for (const auto& picture : pictures) picture->panTime = 5;
        walker.Step(5);
        Ref<PosePicture> last;
        for (int turn = 0; turn < 4; ++turn) {
            const auto picture = showing();
            EXPECT_NE(picture, last);
            // Odd turns must start from the opposite end, so their place is negated before the
            // comparison. In "places", turn 0 has to lie near x = -262 and turn 1 near x = 262.
            const Vector2 place = RectangleOf(*picture).AnchoredPosition() * (turn % 2 ? -1.0f : 1.0f);
            EXPECT_NEAR(place.x, start.x, 2);
            EXPECT_NEAR(place.y, start.y, 2);
            EXPECT_TRUE(!last || last->GetComponent<Image>()->IsEnabled()) << "it still fades out";
            walker.Step(2 * 60);
            EXPECT_TRUE(!last || !last->GetComponent<Image>()->IsEnabled());
            walker.StepUntil([&] { return !picture->showing; });
            walker.Step(3);
            last = picture;
        }
    }
}

TEST_F(PlacesTest, AViewThatFollowsItselfIsNotHiddenByItsOldPass) {
    Walker walker;
    const auto picture = walker.Open("songs")->FindBelow<PosePicture>();
    picture->PlayPan(0);
    walker.Step(14 * 60 + 10);
    // The same picture starts again while its first pass may still be fading. Had that fade kept
    // its right to disable the image, the image would be off 120 frames later.
    picture->PlayPan(1);
    walker.Step(2 * 60);
    EXPECT_TRUE(picture->GetComponent<Image>()->IsEnabled());
    picture->Stop();
    EXPECT_FALSE(picture->showing || picture->GetComponent<Image>()->IsEnabled());
}

TEST_F(PlacesTest, AFrameLiesBehindTheViews) {
    Walker walker;
    walker.Open("places");
    const Transform& framed = walker.WaitFor("framed")->GetTransform();
    walker.Step(2);
    // An assertion that ends the test, because the lines below index both children.
    ASSERT_EQ(framed.ChildCount(), 2u);
    EXPECT_EQ(RectangleOf(framed.Child(0)).SizeDelta(), Vector2(1682, 354));
    EXPECT_EQ(framed.Child(1).gameObject->name, "pane");
}

TEST_F(PlacesTest, EachClosesBehindTheBackdropOfItsSideOfTheLane) {
    for (const auto& [window, backdrop] :
         {std::pair("places", "backdrop-2"), std::pair("songs", "backdrop-0")}) {
        Walker walker({.hand = Hand::Pad});
        const auto screen = walker.Open(window)->GetComponent<RandomPoseScreen>();
        walker.Hold(PadButton::LeftShoulder);
        walker.Settle();
        EXPECT_EQ(screen->currentPage, screen->pages[2]);
        walker.Back();
        walker.WaitUntilClosed(window);
        EXPECT_TRUE(Walker::FindWindow(backdrop));
    }
}

struct PressListener final : Component, IUiPressHandler {
    std::string GetCueName(int) override { return {}; }
    bool AcceptsPress() override { return true; }
    void HandlePress(int code) override { codes.push_back(code); }

    std::vector<int> codes;
};

TEST_F(PlacesTest, TheBackButtonKnowsItsOwnEvents) {
    Walker walker;
    const auto screen = walker.Open("places")->GetComponent<RandomPoseScreen>();
    SlidePanel& back = *screen->slidePanel;
    EXPECT_FALSE(back.OnItemEvent({UiEventKind::PointerDown, screen->gameObject, {}}));
    EXPECT_FALSE(back.IsPressed());
    for (const UiEventKind kind : {UiEventKind::PointerDown, UiEventKind::Drag, UiEventKind::PointerUp}) {
        EXPECT_TRUE(back.OnItemEvent({kind, back.gameObject, {}}));
        EXPECT_EQ(back.IsPressed(), kind != UiEventKind::PointerUp);
    }

    walker.Settle();
    auto& listener = back.gameObject->AddComponent<PressListener>();
    back.list->pressHandler = &listener;
    back.OnItemCode({UiEventKind::PointerExit, screen->gameObject, {}});
    back.OnItemCode({UiEventKind::PointerEnter, back.gameObject, {}});
    back.OnItemCode({UiEventKind::PointerExit, back.gameObject, {}});
    // The three events together may yield just one code.
    EXPECT_THAT(listener.codes, testing::ElementsAre(PressCode::Cancel));
}

}  // namespace
}  // namespace mirelane
