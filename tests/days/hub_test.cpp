/*
 * Plays the hub from the outside and checks its cards, pins, clock, bell and cat, and the ways to
 * the album and the title. LaneWalker sends the input and waits for the screens, and the tests
 * then look into the hub's own state, such as selectedIndex and shownViews. Some tests change that
 * state or call the hub directly to reach cases that no input leads to. Tests that loop over Hand
 * repeat the same steps with keys and pad.
 */
#include <algorithm>
#include <cstddef>
#include <set>
#include <vector>

#include "engine/interface/raycaster.h"
#include "engine/interface/rectangle.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/common/widgets/sprite_shape_raycast_filter.h"
#include "game/screens/days/extra_builtins.h"
#include "game/ui/windows/window_registry.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using HubTest = FolderTest;

TEST_F(HubTest, TheArrowsBeginAtTheFirstCardAndGoRound) {
    for (const Hand hand : {Hand::Keys, Hand::Pad}) {
        LaneWalker walker({.hand = hand});
        const auto hub = walker.OpenHub();
        EXPECT_EQ(walker.Cards(), "ilse_noon teo_noon pim_noon");
        EXPECT_EQ(hub->cursorMarker->GetEffectiveScale(), 0);
        // With nothing marked yet, the first press only shows the cursor at card 0 and doesn't
        // move on to card 1.
        walker.Press(InputButton::Right);
        EXPECT_EQ(hub->selectedIndex, 0);
        // Left from card 0 goes round to card 2, the last of three, and Right from there goes back
        // to 0.
        walker.Press(InputButton::Left);
        walker.Step(20);
        EXPECT_EQ(hub->selectedIndex, 2);
        EXPECT_EQ(hub->cursorMarker->GetEffectiveScale(), 1);
        EXPECT_EQ(hub->cursorMarker->transform->LocalPosition(),
                  hub->shownViews[2]->transform->LocalPosition() + Vector3(0, 64, 0));
        walker.Press(InputButton::Right);
        EXPECT_EQ(hub->selectedIndex, 0);
    }
}

TEST_F(HubTest, ConfirmingFirstChoosesAVisitorAndThenVisits) {
    for (const Hand hand : {Hand::Keys, Hand::Pad}) {
        LaneWalker walker({.hand = hand});
        const auto hub = walker.OpenHub();
        // No card is marked at first, so this press only marks the first one. It takes a second
        // press to leave the hub.
        walker.Press(InputButton::South);
        EXPECT_TRUE(hub->IsIn(ScheduleScreen::Stage::Interactive));
        EXPECT_EQ(hub->selectedIndex, 0);
        walker.Press(InputButton::South);
        EXPECT_FALSE(hub->IsIn(ScheduleScreen::Stage::Interactive));
    }
}

TEST_F(HubTest, PinsShareTheSquareAndAreHitWithinTheirOutline) {
    LaneWalker walker({.hand = Hand::Pointer, .takesPictures = true, .date = SecondOf(2026'10'09'1230)});
    const auto hub = walker.OpenHub();
    ASSERT_EQ(walker.Cards(), "ilse_noon pim_birthday teo_noon");
    const auto ilse = hub->shownViews[0]->popup, pim = hub->shownViews[1]->popup;
    EXPECT_EQ(pim->transform->LocalPosition() - ilse->transform->LocalPosition(), Vector3(-115, 115, 0));
    // The lower index among siblings is drawn first, so Pim's pin lies behind Ilse's where they
    // overlap.
    EXPECT_LT(pim->transform->SiblingIndex(), ilse->transform->SiblingIndex());
    EXPECT_EQ(pim->icon->sprite, pim->icons[1]);

    // Takes a point measured from the tip of Ilse's pin, turns it into a place on the screen and
    // names the object that is hit there.
    const auto hitAt = [&](Vector3 fromTip) {
        const Vector3 point = ilse->transform->ToWorld(fromTip);
        return Raycaster::HitTest(CanvasToScreen({point.x, point.y})).object->name;
    };
    EXPECT_EQ(hitAt({0, 10, 0}), "pin-ilse");
    // Beside the narrow tip the pin's outline leaves a gap, so the pointer reaches the village
    // behind it.
    EXPECT_EQ(hitAt({60, 10, 0}), "village");
    // Pim's pin is 115 to the left and 115 up, so this point is at (39, 77) from its own tip.
    EXPECT_EQ(hitAt({-76, 192, 0}), "pin-pim");

    walker.Hover("pin-pim");
    EXPECT_EQ(hub->selectedIndex, 1);
    walker.Step(20);
    walker.TakePicture("hub-birthday");
}

TEST(SpriteShapeTest, ALowerEdgeCountsAndAnUpperOneDoesNot) {
    std::vector<Vector2> square{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    // Goes over the same square twice, turned round after the first pass, because the answer must
    // not depend on the direction of its corners.
    for (int wayRound = 0; wayRound < 2; ++wayRound, std::ranges::reverse(square)) {
        // Counting only one of two opposite edges means that a point on a line shared by two
        // shapes belongs to one of them, not to both.
        EXPECT_TRUE(SpriteShapeRaycastFilter::IsPointInPolygon(square, {0, -1}));
        EXPECT_FALSE(SpriteShapeRaycastFilter::IsPointInPolygon(square, {0, 1}));
        EXPECT_FALSE(SpriteShapeRaycastFilter::IsPointInPolygon(square, {-2, 0}));
    }
    EXPECT_FALSE(SpriteShapeRaycastFilter::IsPointInPolygon({}, {}));
}

TEST_F(HubTest, TheClockShowsThePlayersTime) {
    LaneWalker walker({.date = SecondOf(2026'06'10'0930) + 15});
    const auto clock = walker.OpenHub()->clock;
    // Half past nine is 9.5 times 30, or 285 degrees clockwise. Angles grow the other way, so 75
    // is expected. The 15 seconds would add 0.125, more than the tolerance, so the hand moves by
    // whole minutes.
    EXPECT_NEAR(clock->hourHand->LocalAngles().z, 360 - 285, 0.01);
    // 30 minutes times 6 degrees. The 15 seconds must not move this hand either, as they would add
    // 1.5.
    EXPECT_NEAR(clock->minuteHand->LocalAngles().z, 180, 0.01);
    EXPECT_NEAR(clock->secondHand->LocalAngles().z, 360 - 90, 0.01);
}

TEST_F(HubTest, TheBellCallsTheMistAndTheArrowsWorkAfterIt) {
    LaneWalker walker;
    const auto hub = walker.OpenHub();
    walker.Click("bell1");
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::Shown);
    walker.Tap(Key::Escape);
    walker.Hub();
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
    const int passed = hub->selectedIndex;  // by the pointer, on its way to the bell
    walker.Press(InputButton::Left);
    // Compared with the index before the press, because the pointer's way to the bell decides
    // which card that was.
    EXPECT_NE(hub->selectedIndex, passed);
}

TEST_F(HubTest, TheCatComesWhenNobodyDoesAndRarelyRepeatsItself) {
    LaneWalker walker({.takesPictures = true, .date = SecondOf(2026'06'10'2300)});
    walker.Settle();
    SystemVariables().SetLong(49, 2026'06'10'3000);
    const auto cat = walker.OpenHub()->character;
    EXPECT_EQ(walker.Cards(), "");
    const auto thought = [&] { return cat->bodyPart->GetComponent<Image>()->sprite.Get(); };

    std::set<Sprite*> thoughts;
    for (int i = 0; i < 9; ++i) {
        // The first thought comes from a click on the cat and the other eight from the confirm
        // button, so both ways share one memory.
        i == 0 ? walker.Click("fur") : walker.Press(InputButton::South);
        thoughts.insert(thought());
    }
    // Nine in a row without a repeat.
    EXPECT_EQ(thoughts.size(), 9u);
    walker.Step(40);
    EXPECT_EQ(cat->bodyPart->GetEffectiveScale(), 1);
    walker.TakePicture("hub-cat");
    // The thought goes away by itself when nobody asks for another.
    walker.Step(200);
    EXPECT_EQ(cat->bodyPart->GetEffectiveScale(), 0);

    // Fewer pictures than it remembers.
    cat->idleImages.resize(2);
    // With two pictures left, not all remembered ones can be avoided, but the one shown last still
    // must be.
    for (int i = 0; i < 4; ++i) {
        const Sprite* before = thought();
        cat->PickIdle();
        EXPECT_NE(thought(), before);
    }
    cat->idleImages.clear();
    // With no pictures at all there is nothing to compare. The call only has to return.
    cat->PickIdle();
}

TEST_F(HubTest, OnlyTheFirstChoiceCounts) {
    LaneWalker walker({.hand = Hand::Pointer});
    const auto hub = walker.OpenHub();
    walker.Click("pin-teo");
    // Sends the events straight to the hub, after the choice, for another card and for the list of
    // the side panel. None of them may change the selection or the stored choice.
    for (const auto& other : {hub->shownViews[0]->item, hub->slidePanel->list})
        for (const UiEventKind kind : {UiEventKind::Select, UiEventKind::Click})
            hub->OnItemEvent({kind, other->gameObject, {}});
    EXPECT_EQ(hub->selectedIndex, 1);
    EXPECT_EQ(SystemVariables().GetInt(choiceIndexVariable), 44);
    EXPECT_EQ(SystemVariables().GetLong(choiceValueVariable), 2026'06'10'1400);
}

TEST_F(HubTest, WithoutAChoiceTheStartMenuGoesOnAtItsDoor) {
    LaneWalker walker;
    walker.OpenHub();
    // Marks a card without confirming it, so leaving must not store a choice.
    walker.Press(InputButton::Right);
    walker.Back();
    walker.WaitForTitle();
    walker.Settle();
    EXPECT_EQ(SystemVariables().GetInt(choiceIndexVariable), 0);
    EXPECT_EQ(MenuBackdrop::State(), BackdropState::None);
    // A single press leads back into the hub, which shows that the start menu still has its entry
    // selected.
    walker.Press(InputButton::South);
    walker.Hub();
}

TEST_F(HubTest, ItStaysWhenTheAlbumIsMissing) {
    LaneWalker walker;
    const auto hub = walker.OpenHub();
    // Points the album's record at an asset that doesn't exist, so opening it fails.
    std::ranges::find(WindowRegistry::Instance()->records, "album", &WindowRecord::name)->assetName = "lost";
    walker.Hold(Key::A);
    walker.ReadNotice();
    // Hub waits until the screen takes presses again, so this also shows that the failed attempt
    // didn't leave it locked.
    EXPECT_EQ(walker.Hub(), hub);
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("lost")));
    walker.Back();
    walker.WaitForTitle();
}

TEST_F(HubTest, ACardThatTheRowHasNoRoomForIsLeftOut) {
    LaneWalker walker;
    const auto hub = walker.OpenHub();
    hub->shownViews.clear();
    // Leaves places for two of the three cards. Setup then lays out the row anew, which is why the
    // old views are cleared first.
    hub->viewPositions.resize(2);
    hub->GoTo(ScheduleScreen::Stage::Setup);
    EXPECT_EQ(walker.Cards(), "ilse_noon teo_noon");
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("pim_noon")));
}

TEST_F(HubTest, OnlyAResultOfZeroLeadsToTheAlbum) {
    LaneWalker walker;
    const auto hub = walker.OpenHub();
    hub->OnHookResult(1);
    EXPECT_TRUE(hub->IsIn(ScheduleScreen::Stage::Interactive));
    hub->OnHookResult(0);
    EXPECT_TRUE(walker.Album());
}

TEST_F(HubTest, ToTheAlbumAndBackLeavesNothingBehind) {
    LaneWalker walker;
    walker.OpenHub();
    // Goes to the album and back, then counts the running tweens and every transform in the scene.
    const auto countAfterRound = [&] {
        walker.OpenAlbum();
        walker.Press(InputButton::Down);
        walker.Back();
        walker.Hub();
        walker.Settle();
        std::size_t count = static_cast<std::size_t>(Tweens::Count());
        for (Transform* root : Scene::Roots())
            count += root->gameObject->FindAllBelow<Transform>(true).size();
        return count;
    };
    // The first round sets the measure, so things that are built once and kept don't count as left
    // behind.
    const std::size_t first = countAfterRound();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(countAfterRound(), first);
}

}  // namespace
}  // namespace mirelane
