/*
 * Plays the shadow theatre from the start menu on: the title, the scrolling roll of scenes, the
 * change from tale to tale, and the lamp that follows the clock. Spectator holds the screen of the
 * present tale, and its helpers build on one another: TakeASeat calls Enter, and AwaitTale
 * replaces the held screen once the next tale's window is there. Waiting is done by condition and
 * measured in frames, so the same helper both synchronises a test and times an animation. Roll and
 * Scrolled read through the held screen and need it to be alive.
 */
#include <gmock/gmock.h>

#include <functional>
#include <set>
#include <string>
#include <utility>

#include "game/audio/audio_system.h"
#include "game/screens/shadows/menu_scene_screen.h"
#include "game/screens/shadows/stamp_roll_view.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

/// Somebody who comes to the theatre from the start menu.
class Spectator : public Walker {
public:
    using Stage = MenuSceneScreen::Stage;

    // Ends on the page that has the theatre's entry, where Enter picks up. Leave returns to the
    // same page, so a guest can enter again.
    explicit Spectator(WalkerOptions options = {}) : Walker(std::move(options)) {
        WaitForTitle();
        Press(InputButton::South);
        WaitForTitle();
        Choose("page0/after-dark");
    }
    void Enter() {
        WaitForTitle();
        Choose("page3/shadows");
        screen = WaitForWindow("shadows-0")->GetComponent<MenuSceneScreen>();
    }
    void TakeASeat() {
        Enter();
        Back();
        // Both conditions are needed, because the stage is already interactive while the curtain
        // still moves.
        FramesUntil([&] { return screen->IsIn(Stage::Interactive) && !screen->transitionBusy; });
    }
    void AwaitTale(int tale) {
        // Keeps hold of the old screen, since the member is overwritten next; the final wait runs
        // until this reference turns empty.
        const auto parent = screen;
        screen = WaitForWindow("shadows-" + std::to_string(tale))->GetComponent<MenuSceneScreen>();
        const SlidePanel& back = *screen->sidePanel;  // lies on its parent's, or is out of sight
        EXPECT_EQ(RectangleOf(back).AnchoredPosition(), back.hiddenPosition);
        FramesUntil([&] { return !parent; });
    }
    void Leave() {
        Back();
        FramesUntil([&] { return !screen; });
        WaitForTitle();
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
    }
    StampRollView& Roll() const { return *screen->currentView.As<StampRollView>(); }
    float Scrolled() const { return Roll().subPanel->scrollView->Position().y; }

    // Tests the condition before it steps, so the result is 0 if it already holds. After 3000
    // frames it throws, which ends a hopeless wait instead of hanging the run.
    int FramesUntil(const std::function<bool()>& condition) {
        int frames = 0;
        for (; !condition(); ++frames, Step())
            if (frames == 3000) throw Error("waited in vain");
        return frames;
    }

    Ref<MenuSceneScreen> screen;
};

using ShadowsTest = FolderTest;

TEST_F(ShadowsTest, TheTitleStaysItsTimeUnlessItIsSkipped) {
    // Skipping shortens the title from about 270 frames to about 90, but the transition after it
    // takes its 60 either way.
    for (const auto& [skips, frames] : {std::pair(false, 270), std::pair(true, 90)}) {
        Spectator guest;
        guest.Enter();
        guest.FramesUntil([&] { return guest.screen->animating; });
        if (skips) guest.screen->OnCode(UiEventKind::PointerDown);
        EXPECT_NEAR(guest.FramesUntil([&] { return guest.screen->transitionBusy; }), frames, 3);
        EXPECT_NEAR(guest.FramesUntil([&] { return !guest.screen->transitionBusy; }), 60, 3);
    }
}

TEST_F(ShadowsTest, ATaleGoesFromSceneToSceneAndCanThenBeScrolled) {
    Spectator guest({.takesPictures = true, .date = WalkerOptions().date + 10 * 3600});
    guest.TakeASeat();
    StampRollView& roll = guest.Roll();
    for (int scene = 0; scene < 4; ++scene) {
        guest.FramesUntil([&] { return roll.groupIndex > scene; });
        // Scenes lie 660 apart and the first is at 150, so the fourth, with index 3, is reached at
        // 150 + 660 * 3 = 2130.
        EXPECT_NEAR(guest.Scrolled(), 150 + 660 * scene, 1);
        for (int other = 0; other < 4; ++other)
            for (const auto& figure : At(roll.groups, other))
                EXPECT_EQ(figure->GetComponent<ViewComponent>()->GetEffectiveScale(), other <= scene ? 1 : 0);
    }
    guest.FramesUntil([&] { return roll.finished; });
    guest.Step(90);
    EXPECT_EQ(guest.Scrolled(), 0);
    // It rests on a whole picture.
    const Transform& cast = Walker::Find("cast0")->GetTransform();
    const RectTransform& view = RectangleOf(Walker::Find("tale/view")->GetTransform());
    // Compares lower edges in world space, as the two rectangles have different parents: the cast
    // may not reach below the view, give or take 0.1.
    EXPECT_GE(cast.ToWorld({0, RectangleOf(cast).GetRect().y}).y,
              view.ToWorld({0, view.GetRect().y}).y - 0.1f);
    guest.TakePicture("shadows-rest");
    guest.Hold(Key::DownArrow);
    guest.Step(20);
    EXPECT_EQ(guest.Scrolled(), 160);
    guest.Drag("tale/sheet", {0, 300});
    EXPECT_GT(guest.Scrolled(), 160);
    guest.Drag("tale/bar", {0, -255});
    guest.Step(20);
    EXPECT_GT(guest.Scrolled(), 2200);
    guest.Hold(Key::DownArrow);
    guest.Step(20);
    // The roll ends at 2280. From beyond 2200 a full step of 160 would lead past 2360, so this
    // shows that the last step is cut short.
    EXPECT_EQ(guest.Scrolled(), 2280);
    guest.TakePicture("shadows-end");
}

TEST_F(ShadowsTest, WhereBackDoesNotCloseTheTheatreItIsTheTalesToHear) {
    Spectator guest;
    guest.TakeASeat();
    guest.screen->panelMode = false;
    guest.Back();
    guest.Step(120);
    ASSERT_TRUE(guest.screen);
    EXPECT_TRUE(guest.screen->IsIn(Spectator::Stage::Interactive));
    // Must be set again before Leave, whose step back would otherwise close nothing and wait in
    // vain.
    guest.screen->panelMode = true;
    guest.Leave();
}

TEST_F(ShadowsTest, EachTaleEndsAndHandsOverToTheNext) {
    Spectator guest;
    guest.TakeASeat();
    // The expected queue length of each tale, by its index.
    constexpr std::size_t queued[] = {33, 18, 37, 34, 35, 30, 33, 33};
    for (int tale = 0; tale < StampRollView::taleCount; ++tale) {
        SCOPED_TRACE(tale);
        EXPECT_EQ(guest.Roll().queue.size(), queued[tale]);
        guest.FramesUntil([&] {
            // Pushing the queue on in each frame runs through a tale without waiting for its
            // animations.
            guest.Roll().PlayNext();
            return guest.Roll().finished;
        });
        guest.Hold(Key::E);
        // The remainder makes the last tale hand over to tale 0.
        guest.AwaitTale((tale + 1) % StampRollView::taleCount);
        EXPECT_FALSE(guest.screen->itemGroup->showsPagesBelow);
        EXPECT_NEAR(guest.Scrolled(), 150, 1);  // it was wound to its beginning before it was seen
    }
    guest.Leave();
}

TEST_F(ShadowsTest, EveryCueIsItsOwnAndSounds) {
    Spectator guest;
    // A multiset keeps duplicates, so a cue listed twice, in one table or across both, shows up as
    // a count of 2.
    std::multiset<std::string_view> names;
    for (const auto& row : StampRollView::GroupCueNames) names.insert(row.begin(), row.end());
    for (const auto& row : StampRollView::EntryCueNames) names.insert(row.begin(), row.end());
    names.erase("");
    for (const std::string_view name : names) {
        EXPECT_EQ(names.count(name), 1u) << name;
        EXPECT_EQ(AudioSystem::PlayCue(1, name), 1) << name;
    }
}

TEST_F(ShadowsTest, ARollCanBeHurriedAndRunAgainWithAnyNumberOfScenes) {
    Spectator guest;
    guest.TakeASeat();
    StampRollView& roll = guest.Roll();
    guest.FramesUntil([&] { return roll.queuePosition == 3; });  // the first figure
    guest.Tap(Key::M);
    guest.Step(3);
    EXPECT_TRUE(roll.queue[3].IsPlaying());
    // Hurrying starts later entries while the one at position 3 still plays, so entries overlap
    // instead of following each other.
    EXPECT_TRUE(roll.queue[5].IsPlaying());

    for (const std::size_t scenes : {1u, 0u}) {
        // A copied handle to a tween of the old queue, to see that Rebuild ends the old run before
        // it starts a new one.
        const Tween stale = roll.queue.back();
        roll.groupRoots.resize(scenes);
        roll.Rebuild();
        EXPECT_FALSE(stale.IsActive());
        EXPECT_FALSE(roll.finished);
        // One scene takes about 520 frames; with none the roll is finished almost at once.
        EXPECT_NEAR(guest.FramesUntil([&] { return roll.finished; }), scenes ? 520 : 1, 15);
    }
}

TEST_F(ShadowsTest, LeftInTheMiddleItLeavesNothingBehind) {
    Spectator guest;
    // Holds the tween count and view count after each visit. Equal pairs merge, so a single
    // element at the end means that no visit added anything.
    std::set<std::pair<int, std::size_t>> leftovers;
    for (int visit = 0; visit < 3; ++visit) {
        guest.Enter();
        guest.FramesUntil([&] { return guest.screen->IsIn(Spectator::Stage::Interactive); });
        // The three visits are broken off 0, 28 and 56 frames into the interactive stage.
        guest.Step(visit * 28);  // the curtain is still moving
        // The first key wins: it leads backwards from tale 0 to tale 7, and the two that follow
        // must not disturb the change.
        guest.Tap(Key::Q);
        guest.Tap(Key::Escape);
        guest.Tap(Key::E);
        guest.AwaitTale(7);
        guest.Step(100);
        guest.Leave();
        // Gives animations that are still running out time to end before they are counted.
        guest.Step(600);
        std::size_t objects = 0;
        for (Transform* root : Scene::Roots()) objects += root->FindAllBelow<ViewComponent>(true).size();
        leftovers.emplace(Tweens::Count(), objects);
    }
    EXPECT_THAT(leftovers, testing::SizeIs(1));
}

TEST_F(ShadowsTest, ATaleThatCannotTakeOverIsToldAndThePresentOneGoesOn) {
    for (const std::string wrong : {"gone", "almanac"}) {
        Spectator guest;
        guest.TakeASeat();
        // The record of the next tale's window, changed so that the coming switch fails.
        WindowRecord& window = guest.screen->windows[1];
        window.assetName = window.prefabName = wrong;
        guest.Hold(Key::E);
        guest.Settle();
        if (wrong == "gone") guest.ReadNotice();  // the other one opens, but is no tale
        EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr(wrong)));
        EXPECT_EQ(guest.screen->currentIndex, 0);
        EXPECT_TRUE(guest.screen->GetItem(0)->IsChosen());
        EXPECT_FALSE(guest.screen->GetItem(1)->IsChosen());

        // With a view for it, the screen does without the window. The notice would be the same.
        WindowRegistry::Instance()->failedCallback = {};
        guest.screen->views.push_back(guest.screen->currentView);
        guest.Hold(Key::E);
        guest.Settle();
        TakeErrors();
        // Now the index moves on although no window could be opened, because the pushed view
        // serves the second tale.
        EXPECT_EQ(guest.screen->currentIndex, 1);
        EXPECT_EQ(guest.Roll().view->alphaFactor, 1);
        guest.Leave();
    }
}

TEST_F(ShadowsTest, TheLampBurnsFromFourInTheAfternoonUntilSix) {
    Spectator guest;
    guest.TakeASeat();
    TimeOfDayFlicker& lamp = *guest.screen->cursorTween;
    // Dates count in seconds, so taking off the lamp's hours and minutes gives the start of the
    // day: at 16:30 that is 57600 + 1800.
    const std::int64_t midnight = guest.options.date - lamp.now.hour * 3600 - lamp.now.minute * 60;
    // Brightness carries over from call to call, so the order of the checks below matters: each
    // continues the fade where the last one left it.
    const auto lightAt = [&](int hour, int minute, int frames) {
        Clock::SetDate(midnight + hour * 3600 + minute * 60);
        guest.Step(frames);
        return lamp.flickerView->alphaFactor;
    };
    EXPECT_EQ(lightAt(15, 59, 2), 0);
    EXPECT_NEAR(lightAt(16, 0, 2), 0.5f, 0.06f);
    EXPECT_NEAR(lightAt(5, 59, 598), 1, 0.06f);
    // Fading out takes about 600 frames in all: 300 bring it down to a quarter, and 310 more to
    // nothing.
    EXPECT_NEAR(lightAt(6, 0, 300), 0.25f, 0.06f);
    EXPECT_NEAR(lightAt(6, 0, 310), 0, 0.06f);
}

}  // namespace
}  // namespace mirelane
